'use strict';
// Makes scripts of blocks, and lists what they say, without a browser: node generate.js ASSETS CATALOGUE FOLDER
const fs = require('fs'), vm = require('vm');
const [assets, catalogueFile, folder] = process.argv.slice(2);
const data = JSON.parse(fs.readFileSync(catalogueFile, 'utf8')), words = data.language === 'zh' ? 'zh-hans' : 'en';
const page = vm.createContext({console, setTimeout, clearTimeout, data,
                               write: (file, text) => fs.writeFileSync(`${folder}/${file}`, text)});
vm.runInContext('globalThis.self = globalThis.window = globalThis', page);
for (const file of ['blockly/blockly_compressed', 'blockly/blocks_compressed', 'blockly/lua_compressed', `blockly/msg/${words}`, 'blocks', 'script'])
  vm.runInContext(fs.readFileSync(`${assets}/blocks/${file}.js`, 'utf8'), page, {filename: file});

vm.runInContext(`
const catalogue = new Catalogue(data);
defineBlocks(Blockly, catalogue);
teachGenerator(lua.luaGenerator, catalogue);
const writer = new ScriptWriter(Blockly, lua.luaGenerator, catalogue);
const {workspaces} = Blockly.serialization;

// What lies loose in a gap needs a browser; what is put there says the same.
const settled = state => JSON.parse(JSON.stringify(state), (key, value) => {
  if (!value?.shadow) return value;
  const {shadow, ...others} = value;
  return {block: shadow, ...others};
});
const toLua = (name, state) => {
  const workspace = new Blockly.Workspace(), again = new Blockly.Workspace();
  workspaces.load(settled(state), workspace);
  workspaces.load(JSON.parse(JSON.stringify(workspaces.save(workspace))), again);
  const script = writer.write(workspace);
  if (writer.write(again) !== script) throw new Error(name + ' is another one when it was stored');
  write(name + '.lua', script);
};
const project = (hats, variables = []) => ({variables, blocks: {languageVersion: 0, blocks: hats}});
const ideas = [...listIdeas(catalogue, false), ...listIdeas(catalogue, true)];
ideas.forEach((idea, i) => toLua('idea' + i, idea.state));

const sentencesOf = state => {
  const workspace = new Blockly.Workspace();
  workspaces.load(settled(state), workspace);
  return workspace.getAllBlocks(true).map(String);
};
const toolbox = makeToolbox(catalogue, true).contents.flatMap(group => group.contents || []);
write('sentences.txt', [project(toolbox), ...ideas.map(idea => idea.state)].flatMap(sentencesOf).join('\\n'));

// All that the toolbox has. What starts something starts this:
const own = {...stack({type: 'On/Own', fields: {NAME: '惊喜'}}, makeBlock(catalogue, 'Reward/THING'))};
const starting = state => JSON.parse(JSON.stringify(state), (key, value) =>
    value?.type === 'pick/FUNCTION' ? {...value, fields: {VALUE: '惊喜'}} : value);
const isCommand = ({type}) => new Blockly.Workspace().newBlock(type).previousConnection && type !== 'Forever';
const offered = isOfThing => makeToolbox(catalogue, isOfThing).contents.flatMap(group => group.contents || [])
    .map(({kind, ...block}) => block).filter(isCommand).filter(({type}) => type !== 'Reward/Player');  // nobody has that id
const ofMap = offered(false), known = new Set(ofMap.map(block => block.type));
toLua('map', starting(project([stack(makeBlock(catalogue, 'On/Init'), ...ofMap), own])));
toLua('thing', starting(project([stack(makeBlock(catalogue, 'On/Init'), ...offered(true).filter(({type}) => !known.has(type))), own])));

// One after the other, whatever the game does at once
const memory = {VAR: {id: 'n'}}, n = {type: 'variables_get', fields: memory};
const log = value => ({type: 'Log/VALUES', inputs: {VALUES: {block: value}}});
const wait = seconds => makeBlock(catalogue, 'Wait/Delay', {SECONDS: seconds});
const compare = (a, sign, b) => ({type: 'logic_compare', fields: {OP: sign}, inputs: {A: {block: a}, B: {block: b}}});
const repeat = (times, ...blocks) => ({type: 'controls_repeat_ext', inputs: {TIMES: {block: times}, DO: {block: stack(...blocks)}}});
const now = {type: 'GetNowTime/'};
const renamed = state => {
  const workspace = new Blockly.Workspace();
  workspaces.load(settled(state), workspace);
  const own = workspace.getBlocksByType('On/Own')[0], name = own.getFieldValue('NAME');
  own.setFieldValue('journey', 'NAME');
  followName(Blockly, new Blockly.Events.BlockChange(own, 'field', 'NAME', name, 'journey'));
  return workspaces.save(workspace);
};
toLua('order', renamed(project([
  stack(makeBlock(catalogue, 'On/Init'),
        {type: 'variables_set', fields: {VAR: {id: 'm'}}, inputs: {VALUE: {block: number(0)}}},
        {type: 'variables_set', fields: memory, inputs: {VALUE: {block: number(1)}}},
        repeat({type: 'math_arithmetic', fields: {OP: 'ADD'}, inputs: {A: {block: n}, B: {block: number(2)}}},
               log(n), wait(1), {type: 'math_change', fields: memory, inputs: {DELTA: {block: number(1)}}},
               {type: 'controls_if', extraState: {hasElse: true}, inputs: {
                 IF0: {block: compare(n, 'EQ', number(3))},
                 DO0: {block: stack(log(text('three')), wait(1))},
                 ELSE: {block: repeat(number(2), log(text('inner')), log(n))}}},
               log(text('next'))),
        log(text('all "done" --')),
        {type: 'WaitFor', inputs: {CONDITION: {block: compare(now, 'GT', number(12))}}},
        log(compare(now, 'GT', number(12))),
        repeat(number(2), {type: 'StartAndWait', inputs: {FUNCTION: {block: pick('FUNCTION', 'trip')}}}, log(text('back')))),
  stack({type: 'On/Own', fields: {NAME: 'trip'}}, log(text('out')), repeat(number(2), wait(1), log(n))),
], [{id: 'n', name: 'left'}, {id: 'm', name: 'Init 2'}])));

const raiders = makeBlock(catalogue, 'GetObjectCount/FACTION', {FACTION: 'Default_BadGuy', WHAT: 'raider'});
for (const [name, sent] of [['wave', 'SendUnit/UNIT'], ['bought', 'SendUnit/Score']]) toLua(name, project([stack(
    makeBlock(catalogue, 'On/Init'), makeBlock(catalogue, sent, {TAG: 'raider'}),
    {type: 'WaitFor', inputs: {CONDITION: {block: compare(raiders, 'EQ', number(0))}}}, log(text('beaten')))]));

const of = (type, values) => makeBlock(catalogue, type, values);
const countOurs = kind => log(of('GetObjectCount/FACTION', {FACTION: 'Default_GoodGuy', WHAT: kind}));
toLua('levels', project([stack(
    of('On/Init'), of('UnitInfluence/FACTION', {FACTION: 'Default_GoodGuy'}), of('UnitStartPos/Pos', {X: 30, Z: 23}),
    of('SendUnit_Guard/UNIT', {UNIT: 'House_Lv2', COUNT: 1}), wait(1), countOurs('House_Lv1'))]));
toLua('decided', project([stack(
    of('On/Init'),
    {type: 'controls_if', extraState: {hasElse: true}, inputs: {
      IF0: {block: compare(number(1), 'EQ', number(1))},
      DO0: {block: of('UnitInfluence/FACTION', {FACTION: 'Default_GoodGuy'})},
      ELSE: {block: of('UnitInfluence/FACTION', {FACTION: 'Default_BadGuy'})}}},
    of('SendUnit/UNIT', {UNIT: 'Infentry_Lv1', COUNT: 2}), countOurs('Infentry_Lv1'))]));
toLua('seconds', project(Array.from({length: 30}, (_, i) => stack(
    of('On/Init'), {type: 'WaitFor', inputs: {CONDITION: {block: compare(now, 'EQ', number(i + 2))}}}, log(text('on time'))))));
toLua('hit', project([stack(of('On/HostOnBeaten'), log(text('ouch')), wait(3))]));
toLua('task', starting(project([stack(of('On/Init'), of('TutorialTask_Build/BUILDING')), own])));
toLua('picture', starting(project([stack(of('On/Init'), wait(21), of('Tutorial_PopPreview/THING')), own])));
const tenth = compare(n, 'EQ', number(10));
toLua('count', project([
  stack(of('On/OnObjectDestroyWithCustomTag', {TAG: 'raider'}), {type: 'math_change', fields: memory, inputs: {DELTA: {block: number(1)}}},
        of('Reward/THING', {COUNT: 5}), {type: 'controls_if', inputs: {IF0: {block: tenth}, DO0: {block: log(text('counted'))}}}),
  stack(of('On/Init'), {type: 'WaitFor', inputs: {CONDITION: {block: tenth}}}, log(text('awaited'))),
], [{id: 'n', name: 'fallen'}]));
toLua('fall', project([stack(makeBlock(catalogue, 'On/OnObjectDestroyWithCustomTag', {TAG: 'keep'}), log(text('fallen')))]));
`, page, {filename: 'generate'});
