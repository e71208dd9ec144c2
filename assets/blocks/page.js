'use strict';
// The page on which players put blocks together. Each change goes to the game at once, which tells what the blocks are
// doing there.

/** What others may call, by name. */
const App = {Bridge: {TempProject: null}, Fun: {}};

(async () => {
const find = selector => document.querySelector(selector);
const ask = async path => {
  const answer = await fetch(path);
  if (!answer.ok) throw new Error(`${path}: ${answer.status}`);
  return answer.json();
};
const catalogue = new Catalogue(await ask('catalogue'));
const say = key => catalogue.text(`Page/${key}`);
document.documentElement.lang = catalogue.language;

const make = (tag, {onclick, ...fields} = {}, ...children) => {
  const element = Object.assign(document.createElement(tag), fields);
  if (onclick) element.onclick = onclick;
  element.append(...children);
  return element;
};

// ---- Blocks -----------------------------------------------------------------------------------------------------------

await new Promise(loaded => document.head.append(
    make('script', {src: `blockly/msg/${catalogue.language === 'zh' ? 'zh-hans' : 'en'}.js`, onload: loaded})));
catalogue.show = (name, id) =>
    make('span', {className: 'named', title: name}, make('img', {src: pictureOf(id), width: 40, height: 40, loading: 'lazy', alt: ''}), name);
defineBlocks(Blockly, catalogue);
teachGenerator(lua.luaGenerator, catalogue);

const styles = {logic_blocks: 'Questions', loop_blocks: 'Steps', math_blocks: 'Numbers', variable_blocks: 'Memory'};
const theme = Blockly.Theme.defineTheme('farrowgate', {
  name: 'farrowgate', startHats: true,
  blockStyles: Object.fromEntries(Object.entries(styles).map(([style, group]) => [style, {colourPrimary: GROUPS[group].colour}])),
  componentStyles: {workspaceBackgroundColour: '#f7f9fc', toolboxForegroundColour: '#24313f'},
  fontStyle: {family: 'Quicksand, "WenQuanYi Micro Hei", sans-serif', weight: '700', size: 12},
});
document.head.append(make('style', {
  textContent: Object.entries(GROUPS).map(([group, {colour}]) => `.${group} { --group: ${colour}; }`).join('\n')}));
const isSmall = matchMedia('(max-width: 900px), (max-height: 480px)').matches;
Blockly.Scrollbar.scrollbarThickness = 12;  // fingers drag the blocks themselves
const workspace = Blockly.inject('blocks', {
  toolbox: makeToolbox(catalogue, false), renderer: 'zelos', theme, media: 'blockly/media/', trashcan: true,
  grid: {spacing: 28, length: 2, colour: '#dbe3ec', snap: true},
  zoom: {controls: true, startScale: isSmall ? 0.7 : 0.85, minScale: 0.4, maxScale: 1.6, pinch: true, wheel: false},
  move: {scrollbars: true, drag: true, wheel: true},
});
workspace.addChangeListener(Blockly.Events.disableOrphans);
workspace.addChangeListener(event => followName(Blockly, event));
const writer = new ScriptWriter(Blockly, lua.luaGenerator, catalogue);
const {serialization} = Blockly;

const lookAtStart = () => {
  const {left, top} = workspace.getBlocksBoundingBox();
  workspace.scroll(36 - left * workspace.scale, 36 - top * workspace.scale);
};
const show = state => {
  const blocks = state?.blocks?.blocks.map(block => keepKnown(Blockly, catalogue, block)).filter(block => block);
  Blockly.Events.disable();
  try {
    serialization.workspaces.load(blocks ? {...state, blocks: {...state.blocks, blocks}} : {}, workspace);
  } finally {
    Blockly.Events.enable();
  }
  workspace.clearUndo();
  lookAtStart();
};

// ---- Questions --------------------------------------------------------------------------------------------------------

const button = (text, className, onclick) => make('button', {type: 'button', textContent: text, className, onclick});

/** Gives the text, or null when the player thinks otherwise. Without a text there is only a yes. */
const question = (title, value, yes = say('Ok'), yesClass = 'accent') => new Promise(answer => {
  const dialog = find('#question'), input = dialog.querySelector('input');
  const end = result => { dialog.onclose = null; dialog.close(); answer(result); };
  dialog.querySelector('h1').textContent = title;
  input.hidden = value === undefined;
  input.value = value ?? '';
  dialog.querySelector('footer').replaceChildren(
      button(say('Cancel'), '', () => end(null)), button(yes, yesClass, () => end(input.value)));
  dialog.querySelector('form').onsubmit = event => { event.preventDefault(); end(input.value); };
  dialog.onclose = () => answer(null);
  dialog.showModal();
  input.select();
});
/** What is named under "Memory" is offered there at once, though the question has closed that group. */
Blockly.dialog.setPrompt((title, value, done) => {
  const toolbox = workspace.getToolbox(), group = toolbox.getSelectedItem();
  question(title, value).then(answer => { done(answer); toolbox.setSelectedItem(group); });
});
Blockly.dialog.setConfirm((title, done) => question(title).then(answer => done(answer !== null)));
Blockly.dialog.setAlert((title, done) => question(title).then(() => done?.()));

// ---- The open project -------------------------------------------------------------------------------------------------

let project = {}, script = '', waiting, isLost = false;

/** The latest page is the one that counts: this one rests when another was opened. */
const send = async (path, more) => {
  const answer = await fetch(path, {method: 'POST', body: JSON.stringify({page: project.page, ...more})});
  if (answer.status === 409) showTaken();
  if (!answer.ok) throw new Error(`${path}: ${answer.status}`);
  return answer.json();
};
const showScript = () => {
  script = writer.write(workspace);
  find('#lua pre').textContent = script.replace(/\n-- .*\n$/, '');
};
const save = async (path = 'save') => {
  clearTimeout(waiting);
  waiting = null;
  showScript();
  try {
    await send(path, {text: App.Fun.Save(), lua: script});
    isLost = false;
  } catch { isLost = true; }
  showState();
};
workspace.addChangeListener(event => {
  find('#undo').disabled = !workspace.getUndoStack().length;
  find('#redo').disabled = !workspace.getRedoStack().length;
  if (event.isUiEvent || event.type === Blockly.Events.FINISHED_LOADING) return;
  find('#empty').hidden = workspace.getTopBlocks().length > 0;
  clearTimeout(waiting);
  waiting = setTimeout(save, 400);
  showState();
});
addEventListener('pagehide', () => waiting && save());

const open = async () => {
  project = {page: Infinity};  // until the game has given a new number
  project = await ask('project');
  find('#files b').textContent = project.name;
  find('#thing').textContent = project.thing === project.name ? '' : project.thing;
  document.title = `${project.name} – Farrowgate`;
  workspace.updateToolbox(makeToolbox(catalogue, !!project.thing));
  App.Bridge.TempProject = project.text || null;
  App.Bridge.TempProject ? App.Fun.LoadProject() : App.Fun.StartNewProject();
  find('#empty').hidden = workspace.getTopBlocks().length > 0;
  // a copy, or one from another map, has no script yet
  workspace.getTopBlocks().length ? await save() : showScript();
};

Object.assign(App.Fun, {
  StartNewProject: () => show(null),
  LoadProject: () => show(typeof App.Bridge.TempProject === 'string' ? JSON.parse(App.Bridge.TempProject) : App.Bridge.TempProject),
  Save: () => JSON.stringify(serialization.workspaces.save(workspace)),
  Internal_GetProjectSave: () => App.Fun.Save(),
  GenLua2: () => writer.write(workspace),
  Debug_GetNowCode: () => script,
  UndoAction: () => workspace.undo(false),
  PopNewTemplateDialog: () => showIdeas(),
});

// ---- What the game tells ----------------------------------------------------------------------------------------------

let news = {};
const lights = new Map();  // until when a block shines: some are done in no time

const showState = () => {
  const isLibrary = project.area === 'library';
  const key = isLost ? 'Lost' : waiting ? 'Saving' : isLibrary ? 'InLibrary' : {built: 'InMap', tried: 'Tried', closed: 'Closed'}[news.map];
  find('#state').textContent = key ? say(key) : '';
  find('#state').className = isLost ? 'bad' : ['InMap', 'InLibrary'].includes(key) ? 'fine' : '';
  find('#run').hidden = news.map !== 'tried' || isLibrary;
};
const showTaken = () => {
  find('#question').onclose = null;
  question(say('Taken'), undefined, say('GoOnHere')).then(answer => answer !== null && location.reload());
};
const showLights = () => {
  const now = Date.now();
  for (const id of news.running || []) lights.set(id, now + 600);
  for (const [id, end] of lights) {
    const block = workspace.getBlockById(id);
    block?.getSvgRoot().classList.toggle('runs', end > now);
    if (!block || end <= now) lights.delete(id);
  }
};
setInterval(showLights, 150);
const showFaults = () => {
  for (const block of workspace.getAllBlocks()) {
    const fault = news.faults?.[block.id] || null;
    if (!fault && !block.getSvgRoot().classList.contains('faulty')) continue;
    block.setWarningText(fault);
    block.getIcon(Blockly.icons.IconType.WARNING)?.setBubbleVisible(true);
    block.getSvgRoot().classList.toggle('faulty', !!fault);
  }
};
const listen = () => {
  const events = new EventSource('events');
  events.onmessage = ({data}) => {
    news = JSON.parse(data);
    isLost = false;
    if (news.page > project.page && !find('#question').open) news.isOld ? open() : showTaken();
    showState();
    showLights();
    showFaults();
  };
  events.onerror = () => { isLost = true; showState(); };
};
addEventListener('focus', async () => catalogue.update(await ask('catalogue')));

// ---- Help -------------------------------------------------------------------------------------------------------------

/** Under which word the manual tells of blocks that are no single command, function or event. */
const TOLD_UNDER = {'On/Own': 'Callback', StartAndWait: 'Callback', Button: 'UpdateCustomBtnInfo',
                    variables_set: 'local', variables_get: 'local', math_change: 'local'};
const wordOf = ({type}) => catalogue.kinds.get(type)?.event || catalogue.kinds.get(type)?.name || TOLD_UNDER[type];

/** Headings, lists, paragraphs and code. */
const readManual = text => text.slice(text.indexOf('\n---\n')).split(/^```.*\n/m).flatMap((piece, i) => {
  if (i % 2) return make('pre', {textContent: piece});
  return piece.split(/\n(?=- )|\n\n+|(?<=^#.*)\n/m).map(each => each.trim()).filter(each => each && each !== '---').map(each => {
    const [, sign, words] = each.match(/^(##+|-|) *([^]*)/);
    const tag = {'##': 'h2', '###': 'h3', '-': 'li'}[sign] || 'p';
    return make(tag, {}, ...words.split('`').map((part, j) => j % 2 ? make('code', {textContent: part}) : part));
  });
});
/** Where it tells of this block, which is in the game by then. */
const showManual = async block => {
  if (waiting) await save();
  const dialog = find('#manual'), pages = dialog.querySelector('div'), word = wordOf(block);
  dialog.querySelector('h1').textContent = block.toString(70);
  pages.replaceChildren(...readManual(await ask('manual')));
  const parts = [...pages.querySelectorAll('h3, li')];
  const part = parts.find(({textContent}) => textContent.match(/^\w*/)[0] === word) ||
               parts.find(each => [...each.querySelectorAll('code')].some(({textContent}) => textContent === word));
  dialog.showModal();
  part.classList.add('asked');
  part.scrollIntoView();
};
const menu = Blockly.ContextMenuRegistry.registry, help = menu.getItem('blockHelp');
menu.unregister(help.id);
menu.register({...help, preconditionFn: ({block}) => wordOf(block) ? 'enabled' : 'hidden', callback: ({block}) => showManual(block)});

// ---- Places -----------------------------------------------------------------------------------------------------------

/** A tap on the land says where. */
catalogue.choosePlace = block => {
  if (block.isInFlyout) return;
  const {pixelsPerTile} = project, dialog = find('#land'), land = dialog.querySelector('img'), ring = dialog.querySelector('i');
  const numbers = ['X', 'Z'].map(slot => block.getInputTargetBlock(slot)?.getField('NUM'));
  const point = () => {
    const [x, z] = numbers.map(number => number?.getValue() ?? 0);
    ring.style.left = `${(x + 0.5) * pixelsPerTile / land.naturalWidth * 100}%`;
    ring.style.top = `${(1 - (z + 0.5) * pixelsPerTile / land.naturalHeight) * 100}%`;
  };
  land.onload = point;
  land.src = `land?${Date.now()}`;
  land.onclick = ({offsetX, offsetY}) => {
    const tiles = [offsetX / land.width * land.naturalWidth, (1 - offsetY / land.height) * land.naturalHeight]
        .map(pixels => Math.floor(pixels / pixelsPerTile));
    Blockly.Events.setGroup(true);
    numbers.forEach((number, i) => number?.setValue(tiles[i]));
    Blockly.Events.setGroup(false);
    point();
    setTimeout(() => dialog.close(), 300);
  };
  dialog.showModal();
};

// ---- Files ------------------------------------------------------------------------------------------------------------

const fileList = find('#fileList');
let files = {}, area = 'map', chosen = null;

/** The name, with a number when there is one like it. */
const unused = name => {
  let free = name;
  for (let number = 2; files[area].includes(free); ++number) free = `${name} ${number}`;
  return free;
};
const showFiles = trouble => {
  for (const tab of fileList.querySelectorAll('nav button')) {
    tab.textContent = say(tab.value === 'map' ? 'OfMap' : 'OfLibrary');
    tab.classList.toggle('chosen', tab.value === area);
    tab.onclick = () => { area = tab.value; chosen = null; showFiles(); };
  }
  fileList.querySelector('ul').replaceChildren(...files[area].map(name => make('li', {
    textContent: name, onclick: () => { chosen = name; showFiles(); }, ondblclick: () => change('open'),
    className: `${name === chosen ? 'chosen' : ''} ${name === project.name && area === project.area ? 'open' : ''}`})));
  fileList.querySelector('p').textContent = trouble || (files[area].length ? '' : say('NoFiles'));
  const act = (key, className, action) => button(say(key), className, action);
  const rename = key => async () => {
    const to = await question(say(key), key === 'Copy' ? unused(chosen) : chosen);
    if (to) change(key === 'Copy' ? 'copy' : 'rename', {to: to.trim()});
  };
  const one = chosen === null ? [] : [
    act('Delete', 'bad', async () => await question(`${say('ConfirmDelete')} “${chosen}”`, undefined, say('Delete'), 'bad') !== null && change('delete')),
    act('Rename', '', rename('Rename')), act('Copy', '', rename('Copy')),
    act(area === 'map' ? 'ToLibrary' : 'ToMap', '', () => change('move')), act('Open', 'accent', () => change('open'))];
  fileList.querySelector('footer').replaceChildren(...one, act('New', chosen === null ? 'accent' : '', async () => {
    const name = await question(say('New'), unused(say('FirstName')));
    if (name) change('new', {name: name.trim()});
  }));
};
const change = async (what, more) => {
  if (waiting) await save();
  const answer = await send('files', {do: what, area, name: chosen, ...more});
  if (answer.trouble) return showFiles(answer.trouble);
  files = answer;
  chosen = null;
  if (what === 'open' || what === 'new') fileList.close();
  await open();
  showFiles();
};

const showIdeas = () => {
  const ideas = listIdeas(catalogue, !!project.thing).map(({name, about, picture, state}) =>
      make('button', {onclick: () => { find('#ideaList').close(); addIdea(state); }},
           make('img', {src: pictureOf(picture), alt: ''}), name, make('small', {textContent: about})));
  find('#ideaList div').replaceChildren(...ideas);
  find('#ideaList').showModal();
};
/** To the right of what is there already, so that all can grow. */
const addIdea = ({variables, blocks: {blocks}}) => {
  const isFirst = !workspace.getTopBlocks().length;
  Blockly.Events.setGroup(true);
  const memory = workspace.getVariableMap();
  for (const {id, name} of variables) memory.getVariableById(id) || memory.createVariable(name, '', id);
  const made = blocks.map(block => {
    const {right, top} = workspace.getBlocksBoundingBox();
    return serialization.blocks.append({...block, x: right + 100, y: top}, workspace, {recordUndo: true});
  });
  Blockly.Events.setGroup(false);
  isFirst ? lookAtStart() : workspace.centerOnBlock(made[0].id);
};

// ---- Buttons ----------------------------------------------------------------------------------------------------------

const bind = (id, key, action) => {
  const element = find(`#${id}`), label = element.querySelector('span:not([id])');
  element.title = say(key);
  if (label) label.textContent = say(key);
  element.onclick = action;
};
bind('files', 'Files', async () => {
  files = await ask('files');
  area = project.area;
  chosen = null;
  showFiles();
  fileList.showModal();
});
bind('ideas', 'Ideas', App.Fun.PopNewTemplateDialog);
bind('undo', 'Undo', App.Fun.UndoAction);
bind('redo', 'Redo', () => workspace.undo(true));
bind('run', 'Run', () => save('run'));
bind('code', 'Lua', () => {
  find('#lua').hidden = !find('#lua').hidden;
  Blockly.svgResize(workspace);
});
bind('copy', 'Copy', async () => {
  const lua = find('#lua pre'), label = find('#copy span');
  let isCopied = true;
  try {
    await navigator.clipboard.writeText(lua.textContent);
  } catch {  // browsers have that only for pages with a secure address
    getSelection().selectAllChildren(lua);
    isCopied = document.execCommand('copy');
  }
  if (!isCopied) return;  // it is marked now
  label.textContent = say('Copied');
  setTimeout(() => label.textContent = say('Copy'), 2000);
});
for (const dialog of document.querySelectorAll('dialog')) {
  let isBeside = false;  // where a touch begins counts: whoever marks a text may end beside the dialog
  dialog.addEventListener('pointerdown', ({target, clientX, clientY}) => {
    const {left, right, top, bottom} = dialog.getBoundingClientRect();
    isBeside = target === dialog && (clientX < left || clientX > right || clientY < top || clientY > bottom);
  });
  dialog.addEventListener('click', () => {
    if (isBeside) dialog.close();
    isBeside = false;
  });
}
find('#empty').textContent = say('Empty');
find('#land h1').textContent = say('Where');
find('#manual footer').append(button(say('Back'), 'accent', () => find('#manual').close()));
fileList.querySelector('h1').textContent = say('Files');
find('#ideaList h1').textContent = say('Ideas');

App.workspace = workspace;
await open();
listen();
document.body.dataset.ready = 'yes';
})();
