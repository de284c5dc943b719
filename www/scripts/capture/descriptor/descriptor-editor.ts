import { force, make } from '../common/dom';
import { makeForm, submit, type Fields } from '../common/form';
import { $ } from '../common/query';
import {
  findBasePath,
  findScriptAddress,
  findScripts,
  includeJSFile,
  readParameters,
  scriptPattern,
  toQuery,
  type Parameters,
} from '../common/script-address';
import { chooseLanguage, inLanguage } from '../common/texts';
import {
  ALL_AREAS,
  AREAS,
  Entries,
  offeredAreas,
  readCookies,
  readDescriptor,
  setCookie,
  type Area,
} from './areas';
import { drawPath } from './drawn-path';
import { EditorWindow, tabId, TABS } from './editor-window';
import { Pointer } from './pointer';
import { recurseFind, sel_split } from './selectors';

interface ApiDescriptor {
  title: string;
  xml: string;
}

const TYPE_COOKIE = '_qiv_source_type';

/** Describes where the parts of a document stand on the pages of a site, for the platform's collector. */
export class DescriptorEditor {
  korvaneUrl = '';
  korvaneApiPath = 'descriptor.php';
  closeImg = 'img/16/a_close.gif';
  reduceImg = 'img/16/a_reduce.gif';
  jsRegexp = scriptPattern('qivdescriptor');
  window_size = { width: 550, height: 130 };
  titlebar_height = 25;
  httpParameters: Parameters = {};
  apiDescriptor?: ApiDescriptor;
  /** The height that the window had before it was reduced; -1 when its content has changed since. */
  reduced: number | false = false;
  _currentTab = tabId('source');
  _currentSourceType = 'type_article';
  _sel_label_areas = inLanguage(AREAS, 'fr');
  readonly $ = $;
  readonly setCookie = setCookie;
  readonly sel_split = sel_split;
  readonly recurseFind = recurseFind;

  private readonly entries = new Entries();
  readonly _sel_areas = this.entries.selectors;
  readonly _res_areas = this.entries.paths;
  private readonly pointer = new Pointer((path) => this.showClicked(path));
  /** That of the last start; `isOpen` tells whether it is in the page. */
  private window!: EditorWindow;
  private isOpen = false;
  private form?: HTMLFormElement;
  private postAgain = () => {};

  constructor() {
    $(this).bind('QivDescriptorBuilt', () => this.recurseStart('body'));
  }

  get elements() {
    return { main: this.window.main, mainDiv: this.window.part('_qiv_main_control_'), form: this.form };
  }

  get _currentSel() {
    return this.pointer.current;
  }

  // Start and end

  init(): void {
    this.httpParameters = this.getHttpParameters(findScriptAddress(this.jsRegexp));
    this.korvaneUrl = this.getKorvaneBasePath() || '';
  }

  load(): void {
    if (this.isOpen) return this.show();
    const language = chooseLanguage(this.httpParameters.lang, 'fr');
    this._sel_label_areas = inLanguage(AREAS, language);
    this.window = new EditorWindow(this, language);
    this.isOpen = true;
    this.reduced = false;
    const hasEntries = this.loadAreas();
    const cookies = new Map(readCookies());
    this.changeType(cookies.get(TYPE_COOKIE) || this._currentSourceType);
    this.window.scriptInput.value = cookies.get(this.window.scriptInput.name) ?? '';
    this.drawAreas();
    this.activeTab(`${tabId(hasEntries ? 'zones' : 'source')}_ctl`);
    this.show();
    $(this).trigger('QivDescriptorBuilt');
    this.askForDescriptors().catch(() => this.window.tell('noAnswer'));
  }

  /** Leaves the page as it was, but for the cookies. */
  hide(): void {
    this.pointer.stop();
    this.window.remove();
    this.isOpen = false;
    for (const script of findScripts(this.jsRegexp)) script.remove();
  }

  getKorvaneBasePath(): string | false {
    return findBasePath(this.jsRegexp);
  }

  getHttpParameters(address: string): Parameters {
    return readParameters(this.jsRegexp, address);
  }

  // The window

  windowSize() {
    return { width: innerWidth, height: innerHeight };
  }

  show(): void {
    const { width, height } = this.windowSize();
    force(this.window.main, {
      top: `${(height - this.window_size.height) / 2}px`,
      left: `${(width - this.window_size.width) / 2}px`,
    });
    this.sel_checkSize();
    this.window.part('_qiv_window').focus({ preventScroll: true });
  }

  reduce(): void {
    this.reduced = this.reduced === false && this.window.main.offsetHeight;
    this.elements.mainDiv.hidden = this.reduced !== false;
    this.window.keepInSight();
  }

  sel_checkSize(): void {
    if (this.reduced !== false) this.reduced = -1;
    this.window.keepInSight();
  }

  activeTab(controlId: string): false {
    this._currentTab = TABS.map(tabId).find((id) => `${id}_ctl` === controlId) ?? tabId('zones');
    this.window.showTab(this._currentTab);
    this.sel_checkSize();
    return false;
  }

  pushDown(element: HTMLElement): void {
    Object.assign(element.style, { padding: '2px 0px 0px 2px', border: '1px solid' });
    element.style.borderColor = '#C0C0C0 #FFFFFF #FFFFFF #C0C0C0';
  }

  changeType(type: string): void {
    this._currentSourceType = this.window.typeInput.value = type;
    this.window.part('_qiv_desc_type_blog').hidden = !['type_s2_blog', 'type_s2_forum'].includes(type);
    setCookie(TYPE_COOKIE, type);
    this.setAreaSelect();
    this.sel_checkSize();
  }

  /** Like the areas, it is found again on the next page of the site. */
  changeInput({ name, value }: { name: string; value: string }): void {
    setCookie(name, value);
  }

  setAreaSelect(): void {
    const option = (area: Area) => make('option', { value: area }, this._sel_label_areas[area]);
    this.window.areaChooser.replaceChildren(...offeredAreas(this._currentSourceType).map(option));
  }

  // Pointing

  recurseStart(tagName: string): void {
    this.recurseMouse(document.querySelector(tagName) ?? document.body);
  }

  recurseMouse(node: Element, path?: string, doit = true): void {
    if (doit) this.pointer.start(node, path);
    else this.pointer.stop();
  }

  sel_high(element: HTMLElement, on = true): true {
    if (!on || !this._currentSel || !this.sel_in(this._currentSel, element)) this.pointer.move(element, on);
    return true;
  }

  sel_in(inner: Element, outer: Element): boolean {
    return outer.contains(inner);
  }

  sel_click(element: HTMLElement): false {
    this.pointer.choose(element);
    return false;
  }

  setHighlightCss(element: HTMLElement): void {
    this.pointer.highlight(element);
  }

  /** Of an element, or of the one that a selector designates. */
  clearHighlightCss(target: HTMLElement | string): void {
    const element = typeof target === 'string' ? this.find(target) : target;
    if (element) this.pointer.clearHighlight(element);
  }

  private find(selector = ''): HTMLElement | undefined {
    const found = recurseFind(document.body, selector);
    return found instanceof HTMLElement ? found : undefined;
  }

  private showClicked(path: string): void {
    this.window.clickedPath.textContent = path;
    this.window.part('_result_type_').hidden = false;
    this.activeTab(`${tabId('zones')}_ctl`);
  }

  // Areas

  loadAreas(): boolean {
    return this.entries.load();
  }

  /** Without arguments it files what was clicked under the chosen area. */
  sel_addResult(key = this.window.areaChooser.value, path = this.window.clickedPath.textContent): void {
    const entryKey = this.entries.placeFor(key);
    // Who corrects a wrong click means the new place.
    if (!this._sel_areas[entryKey] || this.entries.paths[entryKey] !== path) this.setAreas(entryKey, path);
    this.setSelector(entryKey, path);
    this.drawAreas();
  }

  sel_removeResult(entryKey: string): void {
    this.clearAreas(entryKey);
    this.drawAreas();
    this.window.part(`${tabId('zones')}_ctl`).focus();
  }

  setAreas(entryKey: string, selector: string): void {
    this.entries.setSelector(entryKey, selector);
  }

  setSelector(entryKey: string, path: string): void {
    this.entries.setPath(entryKey, path);
  }

  clearAreas(entryKey: string): void {
    this.entries.remove(entryKey);
  }

  clearAllAreas(): void {
    for (const key of this.entries.keys()) this.clearAreas(key);
    this.drawAreas();
  }

  /** Draws the path with the selector marked on it, and below it what the selector finds in this page. */
  sel_drawSelector(cell: HTMLElement | undefined, entryKey: string, path: string, savedSelector = ''): void {
    const { texts } = this.window;
    const found = make('p', { role: 'status' });
    const showFound = (selector: string) => {
      const element = this.find(selector);
      found.className = element ? 'found' : 'found found--nothing';
      found.textContent = element
        ? element.textContent.trim().slice(0, 300) || texts.findsNoText
        : texts.findsNothing;
    };
    const drawn = drawPath(entryKey, path, savedSelector, (selector) => {
      this.clearHighlightCss(this._sel_areas[entryKey] ?? '');
      this.setAreas(entryKey, selector);
      showFound(selector);
    });
    showFound(savedSelector);
    cell?.replaceChildren(make('div', { id: `_result_${entryKey}`, class: '_qiv_zone_' }, ...drawn), found);
  }

  sel_select(part: HTMLElement): void {
    part.click();
  }

  createActionArea(entryKey: string): HTMLElement {
    const { remove } = this.window.texts;
    const onclick = () => this.sel_removeResult(entryKey);
    return make(
      'td',
      {},
      make('button', { type: 'button', class: 'plain', 'aria-label': remove, title: remove, onclick }, '×'),
    );
  }

  private drawAreas(): void {
    const groups = ALL_AREAS.filter((area) => this.entries.keys(area).length > 0).map((area) => {
      const rows = this.entries
        .keys(area)
        .map((key) => make('tr', {}, this.drawEntry(key), this.createActionArea(key)));
      rows[0]!.prepend(
        make('th', { scope: 'row', rowspan: rows.length }, `${this._sel_label_areas[area]}\u00a0:`),
      );
      return make('tbody', { id: `_result_${area}` }, ...rows);
    });
    // An entry that goes from under the pointer doesn't hear it leave.
    this.pointer.clearOtherHighlights();
    this.window.zones.replaceChildren(...groups);
    this.window.zones.hidden = this.window.part('_qiv_narrow').hidden = groups.length === 0;
    this.sel_checkSize();
  }

  /** While the pointer is over an entry, the page shows what it finds. */
  private drawEntry(key: string): HTMLElement {
    const cell = make('td');
    const selector = () => this._sel_areas[key] ?? '';
    this.sel_drawSelector(cell, key, this._res_areas[key] ?? selector(), selector());
    cell.addEventListener('mouseenter', () => {
      const element = this.find(selector());
      if (element) this.setHighlightCss(element);
    });
    cell.addEventListener('mouseleave', () => this.clearHighlightCss(selector()));
    return cell;
  }

  // The platform

  /** The platform answers with a script that calls `loadDescriptor`. */
  private askForDescriptors(): Promise<void> {
    const query = toQuery({ action: 'available', url: location.href, ...this.httpParameters });
    return includeJSFile(`${this.korvaneUrl}${this.korvaneApiPath}?${query}`);
  }

  loadDescriptor(descriptor?: { GetAvailableDescriptors?: ApiDescriptor[] }): void {
    const known = descriptor?.GetAvailableDescriptors;
    if (!Array.isArray(known) || !known[0]) return;
    this.apiDescriptor = known[0];
    this.window.part('_qiv_api_descriptor_label').textContent = known[0].title;
    this.window.part('_qiv_api_descriptor').hidden = false;
    this.sel_checkSize();
  }

  useApiDescriptor(): void {
    if (!this.apiDescriptor) return;
    const descriptor = readDescriptor(this.apiDescriptor.xml);
    if (!descriptor) return this.window.tell('unreadable');
    if (descriptor.type) this.changeType(descriptor.type);
    this.window.scriptInput.value = descriptor.script;
    this.changeInput(this.window.scriptInput);
    this.clearAllAreas();
    for (const { area, selector } of descriptor.entries) this.sel_addResult(`${area}_0`, selector);
    this.activeTab(`${tabId('zones')}_ctl`);
  }

  sel_tryTopo(tryIt: boolean): void {
    if (this.window.isPopUp.checked) this.post(tryIt);
    else this.window.answer.leave(() => this.post(tryIt));
  }

  private post(tryIt: boolean): void {
    const { tryAddress, scriptInput, isVerbose, isPopUp } = this.window;
    const form = this.buildForm({
      action: tryIt ? 'tryurl' : 'topo',
      url: tryAddress.value,
      ...this.entries.toFields(),
      source_type: this._currentSourceType,
      script_onFindCommentLinks: scriptInput.value,
      verbose: isVerbose.checked && 1,
    });
    this.window.tell();
    this.postAgain = () => this.sel_tryTopo(tryIt);
    if (isPopUp.checked) form.target = '_blank';
    else this.window.openTryPanel(tryAddress.value, this.postAgain);
    submit(form);
  }

  /** The frame of another site doesn't tell an answer from the browser's error page; a script that fails does. */
  answerLoaded(): void {
    const { answer } = this.window;
    answer.showAnswer();
    this.askForDescriptors().catch(() => answer.fail(this.postAgain));
  }

  buildForm(fields: Fields): HTMLFormElement {
    this.form?.remove();
    this.form = makeForm('qivdescriptor_form', this.korvaneUrl + this.korvaneApiPath, {
      ...fields,
      ...this.httpParameters,
    });
    this.window.root.append(this.form);
    return this.form;
  }
}
