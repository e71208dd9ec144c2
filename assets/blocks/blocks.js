'use strict';
// The blocks: what the game tells of its commands, functions and events becomes one block for each form. Knows nothing
// of the page, so that tests run it without a browser.

/** In the order of the toolbox, with their commands or single forms in that order too; what is in no group comes last. */
const GROUPS = {
  When: {colour: '#e0940a'},
  Waves: {colour: '#d8483f', names: ['Wait_Alert', 'SendUnit/UNIT', 'SendUnit/Score', 'Alert', 'SendUnit_Guard',
                                     'SendUnit_Follow', 'SetTeam', 'SendUnit/TEAM']},
  Ways: {colour: '#b4569c', names: ['UnitStartPos', 'UnitInfluence', 'AimTarget', 'AimInfluence']},
  Steps: {colour: '#4c86c6', names: ['Wait', 'Callback']},
  Story: {colour: '#22909c', names: ['Talk', 'SetCamera', 'ShowGreenArrowAtPos', 'Tutorial_PopPreview', 'TutorialTask_Build',
                                     'TutorialTask_SetFlag', 'TutorialTask_LearnSkill', 'Event', 'Add_MapEye',
                                     'Remove_MapEye']},
  Goals: {colour: '#3f9a48', names: ['Reward', 'SetInfluenceWinLose', 'WinLose_Enable', 'WinLose_Disable',
                                     'ShareBB_SetKillBossWinNum', 'Active_EndlessMode', 'MarkMapNotHaveEndlessMod']},
  Thing: {colour: '#8a6a3c'},
  Questions: {colour: '#5b67b5', names: ['GetObjectCount', 'GetNowTime', 'GetRandomBossID']},
  Numbers: {colour: '#5a9e57'},
  Memory: {colour: '#c2643c'},
  More: {colour: '#6f7682', names: ['Talk/I18N', 'Reward/Player']},
};

function quote(text) {
  return '"' + String(text).replace(/[\\"]/g, '\\$&').replace(/\n/g, '\\n').replace(/[\0-\x1f]/g, '') + '"';
}

/** The lists whose entries have pictures. */
const PICTURED = /^(UNIT|BUILDING|Talk\/PORTRAIT|Tutorial_PopPreview\/THING)$/;
/** In lists to which something can be added. */
const OTHER = '\u0000';

/** What the game can, and what can be named on this map. */
class Catalogue {
  constructor(data) {
    this.language = data.language;
    this.texts = data.texts;
    this.lists = {SWITCH: [[this.text('Words/Yes'), 'true'], [this.text('Words/No'), 'false']]};
    this.codeLists = new Set(['SWITCH']);  // whose entries stand in scripts as they are
    this.kinds = new Map();                // by the types of their blocks
    this.update(data);
    for (const event of data.events) {
      for (const form of event.forms)
        this.add(form, {event: event.name, group: 'When', ofThing: event.needsObject, ofMap: event.needsMap});
    }
    for (const command of data.commands) {
      for (const form of command.forms)
        this.add(form, {command: command.name, isQueued: command.isQueued, isPlan: command.setsPlan,
                        ofThing: command.needsObject || form.block === 'Event/Self', about: command.about});
    }
    for (const call of data.functions) {
      for (const form of call.forms)
        this.add(form, {call: call.name, answers: call.answers, about: call.about,
                        ofThing: form.values.some(value => value.name === 'OBJECT')});
    }
  }

  /** The map may have got new sides and marks. */
  update(data) { Object.assign(this.lists, data.choices); }
  text(key) { return this.texts[key] || ''; }

  add({block: type, sentence, values}, kind) {
    const name = kind.command || kind.call;
    const parts = values.map(value => this.readPart(name, value));
    if (!kind.event && parts.some(part => part.kind === 'code' && part.slot !== 'OBJECT')) return;  // see makeButtonBlock
    const named = Object.keys(GROUPS).find(group => GROUPS[group].names?.includes(type)) ||
                  Object.keys(GROUPS).find(group => GROUPS[group].names?.includes(name));
    const group = kind.group || (kind.ofThing ? 'Thing' : named || (kind.answers ? 'Questions' : 'More'));
    this.kinds.set(type, {...kind, type, name, group, parts, sentence: sentence || this.plainSentence(name, parts)});
  }

  readPart(name, {name: slot, kind, usual, depth, words = [], choices = []}) {
    if (kind === 'word') return {word: usual, depth};
    let list = kind === 'switch' ? 'SWITCH' : choices.length === 1 && !words.length ? choices[0] : null;
    if (!list && (words.length || choices.length)) {
      list = `${name}/${slot}`;
      if (kind === 'whole') this.codeLists.add(list);
      Object.defineProperty(this.lists, list, {
        enumerable: true, configurable: true, get: () => [...words, ...choices.flatMap(each => this.lists[each])]});
    }
    const ownUsual = this.text(`Usual/${slot}`) || this.text(`Usual/${usual.replace(/"/g, '')}`);
    return {slot, kind, usual: ownUsual ? quote(ownUsual) : usual, depth, list};
  }

  /** For those whose sentence nobody has written yet. */
  plainSentence(name, parts) {
    const gaps = parts.filter(part => part.slot && part.slot !== 'OBJECT' && part.kind !== 'rest');
    return [name, ...gaps.map(part => `${part.slot.toLowerCase()} {${part.slot}}`)].join(' ');
  }
}

/** What a block's sentence asks for, each as a part of its form. */
function gapsOf(kind) {
  return [...kind.sentence.matchAll(/\{(\w+)\}/g)].map(([gap, slot]) => {
    const part = kind.parts.find(each => each.slot === slot);
    if (!part) throw new Error(`${kind.type} has no ${slot}`);
    return part;
  });
}

// ---- Making blocks ----------------------------------------------------------------------------------------------------

/** The blocks "how to NAME" of a player, which others can start. */
function ownNames(workspace) {
  const hats = workspace ? (workspace.targetWorkspace || workspace).getBlocksByType('On/Own', true) : [];
  return hats.map(hat => [hat.getFieldValue('NAME'), hat.getFieldValue('NAME')]);
}

/** A block "how to NAME", to the right of the one that starts it. */
function makeOwn(Blockly, starter, name) {
  const {workspace} = starter, {x, y} = starter.getRootBlock().getRelativeToSurfaceXY();
  const {right} = workspace.getBlocksBoundingBox();
  if (ownNames(workspace).some(([known]) => known === name)) return;
  Blockly.serialization.blocks.append({type: 'On/Own', fields: {NAME: name}, x: Math.max(right + 40, x), y}, workspace, {recordUndo: true});
}

/** When an own block gets another name, those that start it go on doing so. */
function followName(Blockly, {type, recordUndo, group, workspaceId, name, oldValue, newValue}) {
  const workspace = Blockly.Workspace.getById(workspaceId);
  if (type !== Blockly.Events.BLOCK_CHANGE || name !== 'NAME' || !recordUndo || !oldValue || !newValue) return;
  if (ownNames(workspace).some(([known]) => known === oldValue)) return;  // another one is still called so
  Blockly.Events.setGroup(group);
  for (const start of workspace.getBlocksByType('pick/FUNCTION')) {
    if (start.getFieldValue('VALUE') === oldValue) start.setFieldValue(newValue, 'VALUE');
  }
  Blockly.Events.setGroup(false);
}

/** A list that keeps what is no longer in it: a project never changes because a side or a mark has gone. */
function makeListField(Blockly, catalogue) {
  return class ListField extends Blockly.FieldDropdown {
    constructor(list, value) {
      super(function () { return this.listAll ? this.listAll() : [['–', '']]; });
      this.list = list;
      this.setValue(value ?? catalogue.lists[list]?.[0]?.[1] ?? '');
    }
    listAll() {
      const isOwn = this.list === 'FUNCTION';
      const entries = [...isOwn ? ownNames(this.getSourceBlock()?.workspace) : catalogue.lists[this.list] || []];
      if (this.list === 'TAG') entries.unshift(['–', '']);
      const now = this.kept ?? '';
      if (!entries.some(([, id]) => id === now)) entries.unshift([now || '–', now]);
      if (isOwn || /TAG|WHAT/.test(this.list)) entries.push([catalogue.text(isOwn ? 'Words/New' : 'Words/Other'), OTHER]);
      return catalogue.show && PICTURED.test(this.list) ? entries.map(([name, id]) => [catalogue.show(name, id), id]) : entries;
    }
    doClassValidation_(value) {
      if (value === OTHER) {
        const isOwn = this.list === 'FUNCTION';
        Blockly.dialog.prompt(catalogue.text(isOwn ? 'Words/NewName' : 'Words/OtherName'), '', answer => {
          const word = answer?.trim();
          if (!word) return;
          if (isOwn) makeOwn(Blockly, this.getSourceBlock(), word);
          this.setValue(word);
        });
        return null;
      }
      this.kept = String(value);
      this.getOptions(false);
      return this.kept;
    }
    doValueUpdate_(value) {
      super.doValueUpdate_(value);
      this.getSourceBlock()?.getField('PICTURE')?.setValue(pictureOf(value));
    }
  };
}

function pictureOf(id) { return /^\w+$/.test(id) ? `picture/${id}` : 'none.svg'; }

function defineBlocks(Blockly, catalogue) {
  const ListField = makeListField(Blockly, catalogue);
  const colourOf = group => GROUPS[group].colour;

  // What stands in gaps looks like a part of the block around it.
  const blendIn = block => {
    const setParent = block.setParent;
    block.setParent = parent => {
      setParent.call(block, parent);
      if (parent && block.isShadow()) block.setColour(parent.getColour());
    };
  };
  for (const list of [...Object.keys(catalogue.lists), 'FUNCTION']) {
    Blockly.Blocks[`pick/${list}`] = {
      init() {
        const input = this.appendDummyInput(), field = new ListField(list);
        if (PICTURED.test(list)) input.appendField(new Blockly.FieldImage(pictureOf(field.getValue()), 30, 30), 'PICTURE');
        input.appendField(field, 'VALUE');
        this.setOutput(true, list === 'SWITCH' ? 'Boolean' : null);
        this.setColour(colourOf('Questions'));
        blendIn(this);
      },
    };
  }
  Blockly.Blocks.text = {
    init() {
      this.appendDummyInput().appendField(new Blockly.FieldTextInput(''), 'TEXT');
      this.setOutput(true, 'String');
      this.setColour(colourOf('Numbers'));
    },
  };

  // Whoever wants to say a place finds it on the map.
  if (!Blockly.Extensions.isRegistered('place')) Blockly.Extensions.register('place', function () {
    this.appendDummyInput().appendField(new Blockly.FieldImage('place.svg', 26, 26, '', () => catalogue.choosePlace?.(this)));
  });

  // "if" belongs to the steps, and needs no settings of its own.
  const makeIf = Blockly.Blocks.controls_if.init;
  Blockly.Blocks.controls_if.init = function () {
    makeIf.call(this);
    this.removeIcon(Blockly.icons.IconType.MUTATOR);
    this.setStyle('loop_blocks');
  };

  /** Sentences become messages with numbered gaps. */
  const say = (sentence, makeGap) => {
    const args0 = [];
    const message0 = sentence.replace(/%/g, '%%').replace(/\{(\w+)\}/g, (gap, slot) => '%' + args0.push(makeGap(slot)));
    return {message0, args0, inputsInline: true};
  };
  const value = (slot, check) => ({type: 'input_value', name: slot, ...check && {check}});
  const inStack = {previousStatement: null, nextStatement: null};
  const definitions = [];
  for (const kind of catalogue.kinds.values()) {
    const hasPlace = ['X', 'Z'].every(slot => kind.sentence.includes(`{${slot}}`));
    definitions.push({
      type: kind.type, extensions: hasPlace ? ['place'] : [], colour: colourOf(kind.group), tooltip: kind.about || '',
      ...say(kind.sentence, slot => value(slot)),
      ...kind.event ? {nextStatement: null} : kind.answers ? {output: null} : inStack});
  }
  const own = (type, group, makeGap, more) => definitions.push(
      {type, colour: colourOf(group), ...say(catalogue.text(type), makeGap), ...more});
  own('On/Own', 'When', slot => ({type: 'field_input', name: slot, text: catalogue.text('Words/Own')}), {nextStatement: null});
  own('StartAndWait', 'Steps', slot => value(slot), inStack);
  own('WaitFor', 'Steps', slot => value(slot, 'Boolean'), inStack);
  own('Forever', 'Steps', null, {previousStatement: null, message1: '%1', args1: [{type: 'input_statement', name: 'DO'}]});
  own('Button', 'Thing', slot => value(slot), inStack);
  Blockly.common.defineBlocksWithJsonArray(definitions);
}

// ---- Blocks as the toolbox and the ideas have them: states that Blockly loads -----------------------------------------

const number = value => ({type: 'math_number', fields: {NUM: value}});
const text = value => ({type: 'text', fields: {TEXT: value}});
const pick = (list, value) => ({type: `pick/${list}`, fields: {VALUE: value}});

/** What a new block has in a gap: its usual value. */
function usualOf({kind, list, usual}, value) {
  if (value === undefined) value = list === 'FUNCTION' ? '' : JSON.parse(`[${usual}]`)[0];
  if (list) return pick(list, String(value));
  return kind === 'number' || kind === 'whole' ? number(value) : text(String(value));
}

/** A block with these values in its gaps; those that are blocks themselves lie there loose. */
function makeBlock(catalogue, type, values = {}) {
  const inputs = {};
  for (const part of gapsOf(catalogue.kinds.get(type))) {
    const value = values[part.slot];
    inputs[part.slot] = value?.type ? {shadow: usualOf(part), block: value} : {shadow: usualOf(part, value)};
  }
  return {type, inputs};
}

/** One below the other. */
function stack(...blocks) {
  return blocks.reduceRight((below, above) => below ? {...above, next: {block: below}} : above, undefined);
}

/** Another version of the game may have stored blocks, or gaps in them, that this one doesn't know: the rest is kept. */
function keepKnown(Blockly, catalogue, block) {
  if (!block) return undefined;
  const next = keepKnown(Blockly, catalogue, block.next?.block), kind = catalogue.kinds.get(block.type);
  if (!Blockly.Blocks[block.type]) return next;
  const slots = kind && gapsOf(kind).map(part => part.slot);
  const inputs = Object.entries(block.inputs || {}).filter(([slot]) => !slots || slots.includes(slot)).map(([slot, {shadow, block: loose}]) =>
      [slot, {shadow: keepKnown(Blockly, catalogue, shadow), block: keepKnown(Blockly, catalogue, loose)}]);
  return {...block, inputs: Object.fromEntries(inputs), next: next && {block: next}};
}

/** A block of any type with these shadows in its gaps. */
function shadows(type, values, more) {
  return {type, ...more, inputs: Object.fromEntries(Object.entries(values).map(([slot, shadow]) => [slot, {shadow}]))};
}

/** A thing gets a button that starts a block "how to". */
function makeButton(catalogue, title, starts) {
  return shadows('Button', {TITLE: text(title), FUNCTION: pick('FUNCTION', starts), COUNT: number(50),
                            THING: pick('Reward/THING', 'Gold'), SECONDS: number(60)});
}

function makeToolbox(catalogue, isOfThing) {
  const more = {
    When: [{type: 'On/Own'}],
    Steps: [shadows('StartAndWait', {FUNCTION: pick('FUNCTION', '')}), {type: 'WaitFor'},
            shadows('controls_repeat_ext', {TIMES: number(3)}), {type: 'Forever'}, {type: 'controls_if'},
            {type: 'controls_if', extraState: {hasElse: true}}],
    Thing: [makeButton(catalogue, catalogue.text('Usual/fair'), '')],
    Questions: [shadows('logic_compare', {A: number(1), B: number(1)}, {fields: {OP: 'LT'}}), {type: 'logic_operation'},
                {type: 'logic_negate'}],
    Numbers: [number(10), shadows('math_arithmetic', {A: number(1), B: number(1)}),
              shadows('math_random_int', {FROM: number(1), TO: number(6)}), text('')],
  };
  const kinds = [...catalogue.kinds.values()].filter(kind => isOfThing ? !kind.ofMap : !kind.ofThing);
  const contents = Object.entries(GROUPS).map(([group, {colour, names = []}]) => {
    const own = kinds.filter(kind => kind.group === group);
    const rank = ({type, name}) => names.indexOf(type) + 1 || names.indexOf(name) + 1 || 99;
    own.sort((a, b) => rank(a) - rank(b));
    const blocks = [...own.map(kind => makeBlock(catalogue, kind.type)), ...group === 'Thing' && !isOfThing ? [] : more[group] || []];
    const category = {kind: 'category', name: catalogue.text(`Group/${group}`), colour, cssConfig: {container: `group ${group}`}};
    return group === 'Memory' ? {...category, custom: 'VARIABLE'}
                              : {...category, contents: blocks.map(block => ({kind: 'block', ...block}))};
  });
  return {kind: 'categoryToolbox', contents: contents.filter(each => each.custom || each.contents.length)};
}

/** To begin with: each is a whole game, or something that a single thing can do. */
function listIdeas(catalogue, isOfThing) {
  const of = (type, values) => makeBlock(catalogue, type, values), say = key => catalogue.text(`Idea/${key}`);
  const raider = catalogue.text('Usual/raider'), boss = say('BossMark');
  const memory = {VAR: {id: 'strength'}};
  const left = of('GetObjectCount/FACTION', {FACTION: 'Default_BadGuy', WHAT: raider});
  const areBeaten = {type: 'logic_compare', fields: {OP: 'EQ'}, inputs: {A: {block: left}, B: {shadow: number(0)}}};
  const win = of('SetInfluenceWinLose/FACTION');
  const idea = (key, picture, hats, variables = []) => ({
    name: say(key), about: say(`${key}About`), picture,
    state: {variables, blocks: {languageVersion: 0, blocks: hats}}});
  if (isOfThing) return [
    idea('Call', 'Infentry_Lv1', [
        stack(of('On/Init'), makeButton(catalogue, say('CallButton'), say('CallName'))),
        stack({type: 'On/Own', fields: {NAME: say('CallName')}}, of('SendUnit_Guard/UNIT', {COUNT: 3, UNIT: 'Infentry_Lv1'}))]),
  ];
  return [
    idea('Waves', 'Goblin_Skinny', [stack(
        of('On/Init'), of('Talk/PORTRAIT', {TEXT: say('WavesTalk')}), of('Reward/THING', {COUNT: 200}),
        {type: 'controls_repeat_ext', inputs: {TIMES: {shadow: number(3)}, DO: {block: stack(
            of('Wait_Alert/SECONDS', {SECONDS: 20}), of('SendUnit/UNIT', {COUNT: 6, UNIT: 'Goblin_Skinny', TAG: raider}))}}},
        {type: 'WaitFor', inputs: {CONDITION: {block: areBeaten}}}, win)]),
    idea('Boss', 'Boss_KingCalvary', [
        stack(of('On/Init'), of('Wait_Alert/SECONDS', {SECONDS: 30, ICON: 'Boss'}),
              of('SendUnit/UNIT', {COUNT: 1, UNIT: 'Boss_KingCalvary', TAG: boss}),
              of('SendUnit/UNIT', {COUNT: 5, UNIT: 'Goblin_Big', TAG: ''})),
        stack(of('On/OnObjectDestroyWithCustomTag', {TAG: boss}), win)]),
    idea('Endless', 'Goblin_Big', [stack(
        of('On/Init'), {type: 'variables_set', fields: memory, inputs: {VALUE: {shadow: number(6)}}},
        {type: 'Forever', inputs: {DO: {block: stack(
            of('Wait_Alert/SECONDS', {SECONDS: 30, ICON: 'Random'}),
            of('SendUnit/Score', {SCORE: {type: 'variables_get', fields: memory}}),
            {type: 'math_change', fields: memory, inputs: {DELTA: {shadow: number(3)}}})}}})],
        [{id: 'strength', name: say('Strength')}]),
  ];
}
