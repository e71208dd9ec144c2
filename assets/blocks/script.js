'use strict';
// Lua from blocks.
//
// A script orders with CMD what is done later, one after the other, but what it asks, counts and decides happens at once.
// Blocks are read as if all of it went in turn. So whatever asks after an order stands in a function of its own, which is
// ordered too: CMD("Callback", "Init_2"). A saved game goes on in the middle of that.

/** Before the id of the block from which a line comes; no text has it. */
const FROM = '\u0001';
const INDENT = '    ';
/**
 * What is gone hasn't fallen when its next level takes its place, at the end of its way, or when it was sent away. Nobody
 * sends trains away: they have crashed.
 */
const HAS_NOT_FALLEN =
    'info.DeadReason == 4 or info.DeadReason == 16 or info.DeadReason == 12 and info.OSOType.unitType ~= 3';

/** Orders that take no time. */
const QUICK = /^(Enhance|Log|Reward|SelfEnhance)\//;
const REMEMBERS = /^(math_change|variables_set)$/;

/**
 * What the player is asked to do or to look at. A saved game doesn't know it any more, so the script asks again for what
 * is open.
 */
const TASK = /^Tutorial(Task)?_/;
const ASK_AGAIN = 'for _, task in pairs(tasks) do LowAPI[task[1]](table.unpack(task, 2)) end';

/** Functions of a script are called by plain names. */
function functionName(lua, name) { return name && lua.nameDB_.getName(name, 'PROCEDURE'); }

/** Which of the player's own blocks this one starts. */
function ownOf(lua, block) { return functionName(lua, block.getInputTargetBlock('FUNCTION')?.getFieldValue('VALUE')); }

/**
 * From the end of an own block back to the one that waits for it. Its functions get what follows there, a function and its
 * values, as their last values.
 */
const BACK = {};

function teachGenerator(lua, catalogue) {
  const ATOMIC = 0, CALL = 1, ALONE = 99;
  // What players call like something of the script's own gets another name there.
  const events = [...catalogue.kinds.values()].map(kind => kind.event).filter(event => event);
  const counters = Array.from({length: 10}, (_, depth) => `left${depth || ''}`);
  lua.addReservedWords(['CMD', 'LowAPI', 'Share', 'what', 'info', 'falls', 'task', 'tasks', ...counters, ...events].join());
  for (const list of Object.keys(catalogue.lists)) {
    lua.forBlock[`pick/${list}`] = block => {
      const value = block.getFieldValue('VALUE');
      return [catalogue.codeLists.has(list) ? value : quote(value), ATOMIC];
    };
  }
  lua.forBlock['pick/FUNCTION'] = block => [quote(functionName(lua, block.getFieldValue('VALUE'))), ATOMIC];
  // Buildings are listed by their first level, and any level counts.
  lua.forBlock['pick/GetObjectCount/WHAT'] = block => {
    const what = block.getFieldValue('VALUE'), isBuilding = catalogue.lists.BUILDING.some(([, id]) => id === what);
    return [quote(isBuilding ? what.replace(/_Lv1$/, '') : what), ATOMIC];
  };
  lua.forBlock.text = block => [quote(block.getFieldValue('TEXT')), ATOMIC];

  const valueOf = (block, slot) => {
    const code = block.getInput(slot) && lua.valueToCode(block, slot, ALONE);
    return code === '""' ? null : code;
  };
  /** Those at the end that say nothing are left out. */
  const listValues = (block, {parts}) => {
    const speaker = block.getInputTargetBlock('PORTRAIT')?.getField('VALUE')?.getText();
    const values = parts.map(part => part.word || valueOf(block, part.slot) ||
                                     (part.slot === 'NAME' && speaker && quote(speaker)));
    const depth = Math.max(0, ...parts.map((part, i) => values[i] ? part.depth : 0));
    return parts.flatMap((part, i) => part.depth > depth || (part.kind === 'rest' && !values[i]) ? [] : [values[i] || part.usual]);
  };
  const line = (block, code) => `${code} --${FROM}${block.id}\n`;
  for (const kind of catalogue.kinds.values()) {
    if (kind.event) continue;
    lua.forBlock[kind.type] = block => {
      const values = listValues(block, kind);
      if (kind.answers) return [`LowAPI.${kind.call}(${values.join(', ')})`, CALL];
      if (block.getInput('FUNCTION') && !valueOf(block, 'FUNCTION')) return '';  // nothing to start yet
      if (kind.command) return line(block, `CMD(${[quote(kind.command), ...values].join(', ')})`);
      const code = line(block, `LowAPI.${kind.call}(${values.join(', ')})`);
      if (!TASK.test(kind.type)) return code;
      return line(block, `tasks.${ownOf(lua, block)} = {${[quote(kind.call), ...values].join(', ')}}`) + code;
    };
  }
  lua.forBlock.Button = block => {
    const fields = {UID: valueOf(block, 'TITLE'), Title: valueOf(block, 'TITLE'), Icon: '"CustomBtn_Star"',
                    LuaCallback: valueOf(block, 'FUNCTION'), CostType: valueOf(block, 'THING'),
                    CostNum: valueOf(block, 'COUNT'), CD: valueOf(block, 'SECONDS')};
    const given = Object.entries(fields).filter(([name, value]) => value).map(([name, value]) => `${name} = ${value}`);
    return fields.LuaCallback ? line(block, `LowAPI.UpdateCustomBtnInfo(Share.Host_InstanceID, {${given.join(', ')}})`) : '';
  };
}

/**
 * Where the next line goes: a function and how deep in it. `hasOrdered` is true once something in it waits for its turn,
 * `takesTime` once that isn't done in no time, `hasTold` once a wave is announced and `hasSent` once units leave by that.
 * `plan` has what was set for the next units, which the game forgets with each function.
 */
class Place {
  constructor(lines, {depth = 1, hasOrdered = false, takesTime = false, hasTold = false, hasSent = false,
                      plan = new Map()} = {}) {
    Object.assign(this, {lines, depth, hasOrdered, takesTime, hasTold, hasSent, plan});
  }
  write(line) { this.lines.text.push(INDENT.repeat(this.depth) + line); }
  inside() { return new Place(this.lines, {...this, depth: this.depth + 1}); }
}

class ScriptWriter {
  constructor(Blockly, lua, catalogue) { Object.assign(this, {Blockly, lua, catalogue}); }

  /** The script, and as its last line from which block each of its lines comes: "-- 2 id 3 id". Empty without blocks. */
  write(workspace) {
    const {lua} = this;
    lua.init(workspace);
    lua.INDENT = INDENT;
    this.functions = [];
    this.countsFalls = false;
    const hats = new Map();  // by the names of their functions
    for (const hat of workspace.getTopBlocks(true)) {
      const event = this.catalogue.kinds.get(hat.type)?.event;
      const name = event || (hat.type === 'On/Own' && functionName(lua, hat.getFieldValue('NAME')));
      if (name && hat.isEnabled() && hat.getNextBlock()) hats.set(name, [...hats.get(name) || [], hat]);
    }
    const variables = this.Blockly.Variables.allUsedVarModels(workspace).map(one => lua.getVariableName(one.getId()));
    this.names = new Set([...hats.keys(), ...variables]);
    const tasks = workspace.getAllBlocks(true).filter(block => block.isEnabled() && TASK.test(block.type));
    this.answers = new Set(tasks.map(task => ownOf(lua, task)).filter(name => name));
    const waiting = workspace.getBlocksByType('StartAndWait').filter(block => block.isEnabled());
    this.awaited = new Set(waiting.map(block => ownOf(lua, block)).filter(name => hats.has(name)));
    for (const [name, blocks] of hats) this.writeEvent(name, blocks);
    if (!hats.size) return '';
    if (this.answers.size && !hats.has('OnLoadFromSave')) this.begin('OnLoadFromSave');
    const memory = variables.map(name => `${name} = 0\n`);
    if (this.answers.size) memory.push('tasks = {}\n');
    if (this.countsFalls) memory.push('falls = {}\n');
    return this.takeMarks([lua.finish('').trim(), memory.join(''), ...this.functions.map(each => this.textOf(each))].filter(part => part).join('\n'));
  }

  /** Several blocks may wait for one event, each for its own mark or side. */
  writeEvent(name, hats) {
    const slot = hats[0].inputList.find(input => input.connection)?.name;
    if (hats.length === 1 && !slot) return this.runHat(this.begin(name), hats[0]);
    const isFall = name === 'OnObjectDestroyWithCustomTag';
    let caller = this.begin(name, isFall ? ['what', 'info'] : slot ? ['what'] : []);
    if (isFall) caller.write(`if ${HAS_NOT_FALLEN} then return end`);
    const isCount = isFall && hats.some(hat => hat.getDescendants(true).some(block => REMEMBERS.test(block.type)));
    if (isCount) caller = this.takeTurns(caller);
    const {back} = caller.lines, names = [];
    for (const hat of hats) {
      const lines = this.begin(this.nameLike(name), [], undefined, back);
      const wanted = slot && this.lua.valueToCode(hat, slot, 99);
      const call = `CMD("Callback", "${lines.lines.name}")`;
      if (back.length) names.push(quote(lines.lines.name));
      else caller.write(wanted && wanted !== '""' ? `if what == ${wanted} then ${call} end` : call);
      this.runHat(lines, hat);
    }
    if (back.length) caller.write(`CMD(${['"Callback"', ...names, ...back].join(', ')})`);  // each goes back to the next
    if (isCount) caller.write(`if falls[1] then CMD("Callback", "${caller.lines.name}") end`);
  }

  /** Several may fall at once. They are counted one after the other, so that who waits for the tenth doesn't miss him. */
  takeTurns(place) {
    const turn = this.begin(this.nameLike(place.lines.name));
    place.write('table.insert(falls, what)');
    place.write(`if #falls == 1 then CMD("Callback", "${turn.lines.name}") end`);
    turn.write('local what = table.remove(falls, 1)');
    this.countsFalls = true;
    return turn;
  }

  /** Where an "if" decides how the next units are sent, a variable tells it to the functions that follow. */
  runHat(place, hat) {
    const decisions = hat.getDescendants(true).filter(block => block.type === 'controls_if');
    this.decided = new Map();  // variables by the names of their commands
    for (const block of decisions.flatMap(decision => this.listInside(decision))) {
      const kind = this.catalogue.kinds.get(block.type);
      if (kind?.group === 'Ways') this.decided.set(kind.name, `${place.lines.name}_${kind.name}`);
    }
    for (const [name, variable] of this.decided) place.write(`${variable} = {"${name}", "Default"}`);
    const after = hat.type === 'On/HostOnBeaten' ? this.finishFirst(place) : place.lines.back.length && BACK;
    this.run(place, hat.getNextBlock(), after);
  }

  /** Whatever is attacked is hit many times: what follows is done before it begins anew. */
  finishFirst(place) {
    const isBusy = `${place.lines.name}_isBusy`, end = this.beginNext(place);
    place.write(`if ${isBusy} then return end`);
    place.write(`${isBusy} = true`);
    end.write(`${isBusy} = false`);
    return this.callOf(end);
  }

  nameLike(name) {
    const stem = name.replace(/_\d+$/, '');
    let i = 2;
    while (this.names.has(`${stem}_${i}`)) ++i;
    this.names.add(`${stem}_${i}`);
    return `${stem}_${i}`;
  }

  begin(name, params = [], plan, back = this.awaited.has(name) ? ['...'] : []) {
    const lines = {name, params, back, text: [], plan: new Map(plan)};
    this.functions.push(lines);
    const place = new Place(lines, {plan: lines.plan});
    if (this.answers.has(name)) place.write(`tasks.${name} = nil`);
    if (this.answers.size && name === 'OnLoadFromSave') place.write(ASK_AGAIN);
    return place;
  }
  /** A function for what comes later. It has the counters of the loops around it. */
  beginNext({lines, plan}, counter) {
    return this.begin(this.nameLike(lines.name), counter ? [...lines.params, counter] : lines.params, plan, lines.back);
  }

  /** Units come out a moment after they were sent, and other functions may count them. */
  letThemCome(place) {
    if (place.hasSent) place.write('CMD("Wait", "Delay", 1)');
    place.hasSent = false;
  }

  /** On to another function, as soon as what was ordered is done. Loops are ordered too, or they would never rest. */
  goOn(place, next, mark = '') {
    if (!next) return;
    const isOrder = place.hasOrdered || next.isLoop;
    this.letThemCome(place);
    if (next === BACK) return place.write('if ... then CMD("Callback", ...) end');
    const values = [...next.values, ...place.lines.back];
    place.write((isOrder ? `CMD(${['"Callback"', quote(next.name), ...values].join(', ')})`
                         : `${next.name}(${values.join(', ')})`) + mark);
  }
  callOf({lines}) { return {name: lines.name, values: lines.params}; }

  /** Writes these blocks, and the way to what comes after them. Gives what is set for the next units then. */
  run(place, first, after) {
    for (let block = first; block; block = block.getNextBlock()) {
      if (!block.isEnabled()) continue;
      const kind = this.catalogue.kinds.get(block.type);
      const isWave = place.hasTold && block.type.startsWith('SendUnit/');  // ordered at once, or it takes another gate
      const isOrder = kind?.isQueued && (isWave || this.isFixed(block)), isListOfOrders = this.isListOfOrders(block);
      // Who counts, gives gold for each and asks for the tenth does it in one go: others may count meanwhile.
      const isInOneGo = !place.takesTime && (kind?.isQueued || block.type === 'controls_if' || REMEMBERS.test(block.type));
      if (!isOrder && !isListOfOrders && !isInOneGo && place.hasOrdered) {
        const next = this.beginNext(place);
        this.goOn(place, this.callOf(next));
        place = next;
      }
      if (!isListOfOrders && this.hasOrders(block)) return this.branch(place, block, after);
      if (kind?.name === 'Callback') this.letThemCome(place);
      const code = this.lua.blockToCode(block, true).trimEnd();
      if (code) for (const line of code.split('\n')) place.write(line);
      place.hasOrdered ||= kind?.isQueued || isListOfOrders;
      place.takesTime ||= isListOfOrders || (kind?.isQueued && !QUICK.test(block.type));
      place.hasTold ||= /^(Wait_)?Alert\//.test(block.type);
      place.hasSent = [block, ...this.listInside(block)].some(each => each.type.startsWith('SendUnit/')) ||
                      (place.hasSent && !/^Wait(_Alert)?\//.test(block.type));
      if (kind?.group !== 'Ways') continue;
      const variable = this.decided.get(kind.name), [order] = code.split(` --${FROM}`);
      if (variable) place.write(`${variable} = {${order.slice('CMD('.length, -1)}}`);
      place.plan = new Map(place.plan).set(kind.name, code);
    }
    this.goOn(place, after);
    return place.plan;
  }

  /** All blocks that stand inside this one, on its own lines. */
  listInside(block) {
    return block.inputList.filter(input => input.type === this.Blockly.inputs.inputTypes.STATEMENT)
        .flatMap(input => input.connection.targetBlock()?.getDescendants(true) || []);
  }
  hasOrders(block) {
    const waits = each => /^(Forever|StartAndWait|WaitFor)$/.test(each.type);
    return waits(block) || this.listInside(block).some(each => waits(each) || this.catalogue.kinds.get(each.type)?.isQueued);
  }
  /** It says the same whenever it is read. */
  isFixed(block) {
    return block.getChildren(true).every(child => child === block.getNextBlock() || /^(math_number|text|pick\/.*)$/.test(child.type));
  }
  /** It waits for a number to change, and may not miss any. */
  isOfMemory(wait) {
    const asked = wait.getInputTargetBlock('CONDITION')?.getDescendants(true) || [];
    return asked.length > 0 && asked.every(({type}) => /^(logic_.*|math_arithmetic|math_number|text|variables_get)$/.test(type));
  }
  /** A short loop of nothing but fixed orders can be ordered at once. */
  isListOfOrders(block) {
    const inside = this.listInside(block), times = block.getInputTargetBlock('TIMES');
    const isOrder = kind => kind?.isQueued && kind.group !== 'Ways';  // those matter after the loop, too
    return block.type === 'controls_repeat_ext' && times?.type === 'math_number' && times.getFieldValue('NUM') <= 100 &&
        inside.length > 0 && inside.length <= 60 &&
        inside.every(each => each.outputConnection || (isOrder(this.catalogue.kinds.get(each.type)) && this.isFixed(each)));
  }

  /** Something that decides or repeats, with orders on the way. What follows becomes a function that all ways lead to. */
  branch(place, block, after) {
    const decided = [...this.decided].map(([name, variable]) => [name, `CMD(table.unpack(${variable}))`]);
    place.plan = new Map([...place.plan, ...decided]);
    const rest = block.getNextBlock(), end = rest && this.beginNext(place), next = end ? this.callOf(end) : after;
    const ask = (slot, otherwise) => this.lua.valueToCode(block, slot, 99) || otherwise;
    const way = (from, slot, to) => {
      const plan = this.run(from.inside(), block.getInputTargetBlock(slot), to);
      if (end && plan) for (const [name, line] of plan) this.decided.has(name) || end.plan.set(name, line);
    };
    const mark = ` --${FROM}${block.id}`;
    if (block.type === 'StartAndWait') {
      const name = ownOf(this.lua, block), isThere = this.awaited.has(name);
      const values = next && next !== BACK ? [quote(next.name), ...next.values] : [];
      if (name && !isThere) place.write(`CMD("Callback", ${quote(name)})${mark}`);  // the game says what is missing
      this.goOn(place, isThere ? {name, values, isLoop: true} : next);
    } else if (block.type === 'controls_if') {
      for (let i = 0; block.getInput(`IF${i}`); ++i) {
        place.write(`${i ? 'elseif' : 'if'} ${ask(`IF${i}`, 'false')} then${mark}`);
        way(place, `DO${i}`, next);
      }
      if (block.getInput('ELSE') || next) place.write('else');
      if (block.getInput('ELSE')) way(place, 'ELSE', next);
      else if (next) this.goOn(place.inside(), next);
      place.write('end');
    } else {
      const counter = block.type === 'controls_repeat_ext' && `left${place.lines.params.length || ''}`;
      const isNew = !counter && !place.lines.text.length;  // then its function can begin again
      const head = isNew ? place : this.beginNext(place, counter), again = {...this.callOf(head), isLoop: true};
      if (!isNew) this.goOn(place, {name: again.name, values: counter ? [...place.lines.params, ask('TIMES', '0')] : again.values});
      if (block.type === 'Forever') {
        this.run(head, block.getInputTargetBlock('DO'), again);
      } else {
        head.write(`if ${counter ? `${counter} > 0` : `not (${ask('CONDITION', 'true')})`} then${mark}`);
        if (counter) {
          way(head, 'DO', {...again, values: [...place.lines.params, `${counter} - 1`]});
        } else {
          const waiting = head.inside();
          if (!this.isOfMemory(block)) waiting.write(`CMD("Wait", "Delay", 0.5)${mark}`);  // or some seconds would be missed
          this.goOn(waiting, again, mark);
        }
        if (next) {
          head.write('else');
          this.goOn(head.inside(), next);
        }
        head.write('end');
      }
    }
    if (end) this.run(end, rest, after);
  }

  textOf({name, params, back, text, plan}) {
    const sends = text.some(line => /CMD\("(SendUnit|Alert|Wait_Alert)/.test(line));
    const planned = sends ? [...plan.values()].map(line => INDENT + line) : [];
    return [`function ${name}(${[...params, ...back].join(', ')})`, ...planned, ...text, 'end', ''].join('\n');
  }

  takeMarks(marked) {
    const marks = [];
    const lines = marked.trimEnd().split('\n').map((line, i) => {
      const [code, block] = line.split(` --${FROM}`);
      if (block && !/\s/.test(block)) marks.push(i + 1, block);
      return code;
    });
    return `${lines.join('\n')}\n\n-- ${marks.join(' ')}\n`;
  }
}
