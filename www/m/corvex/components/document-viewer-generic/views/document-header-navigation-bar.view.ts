/*
 * Draws the tabs for a document's languages and files, and keeps the selection in the `selected`
 * attribute of the entries. A click or a caller sets that attribute; the bar then clears it on the
 * other entries, and the tab redraws its own state. The collection belongs to the caller and is
 * changed in place: the bar reorders it before drawing and empties it where there is nothing to
 * choose. Loading the chosen text or file is left to whoever listens to `change:selected` on the
 * same collection.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { languageName } from '@/lib/language-name';
import { CollectionView, View, type Model } from '@/lib/mvc';
import type {
  NavigationEntries,
  NavigationEntry,
} from '@/corvex/components/document-viewer-generic/navigation-entries';

type Entry = Model<NavigationEntry>;

/** Nobody knows the language. */
const UNDETERMINED = 'xx';

/** One of the tabs above a document. */
export class DocumentHeaderNavigationBarItem extends View<object, Entry> {
  tagName() {
    return 'button';
  }

  className() {
    return 'navigationBar_item';
  }

  attributes() {
    return { type: 'button', role: 'tab' };
  }

  triggers() {
    return { click: 'choose' };
  }

  modelEvents() {
    return { 'change:selected': 'showState' };
  }

  template() {
    const { contentType, key, isMain, referenceObject } = this.model.attributes;
    if (contentType === 'attachment') {
      return html`<i
          class="navigationBar_icon icon icon-${referenceObject!.getFileIcon()}"
          aria-hidden="true"
        ></i>
        <span class="navigationBar_name">${referenceObject!.get('name')}</span>
        ${isMain && html` <small>(${t('main:articleReader.originalDocument')})</small>`}`;
    }
    // The note stands alone for an undetermined language and in brackets after a known one; an
    // empty note leaves the bare name.
    const note = this.getNote();
    if (key === UNDETERMINED) return html`${note}`;
    return html`${languageName(key)}${note && html` <small>(${note})</small>`}`;
  }

  onRender() {
    this.showState();
    // The template's line breaks and indents end up in `textContent`, so runs of white space are
    // folded before the text serves as a tooltip.
    const text = this.el.textContent.trim().replaceAll(/\s+/g, ' ');
    this.el.title =
      this.model.get('key') === UNDETERMINED ? t('main:articleReader.undeterminedLanguage') : text;
  }

  showState(): void {
    const selected = this.model.get('selected');
    this.el.classList.toggle('selected', selected);
    this.el.ariaSelected = String(selected);
  }

  /** What the text is, where a document has several forms. */
  private getNote(): string {
    const { isMainAttachment, isOriginalLanguage } = this.model.attributes;
    if (isMainAttachment) return t('main:articleReader.textVersion');
    return isOriginalLanguage ? t('main:articleReader.originalDocument') : '';
  }
}

/** The tabs by which a reader changes between a document's languages and files. */
export default class DocumentHeaderNavigationBar extends CollectionView<object, Entry, NavigationEntries> {
  static childView = DocumentHeaderNavigationBarItem;

  className() {
    return 'navigationBar';
  }

  attributes() {
    return { role: 'tablist', 'aria-label': t('main:articleReader.versions') };
  }

  events() {
    return { keydown: 'onKeydown' };
  }

  /**
   * Choosing the tab that is already selected changes no attribute, so no event follows and
   * nothing is loaded again.
   */
  childViewEvents() {
    return {
      choose: ({ model }: DocumentHeaderNavigationBarItem) => void model.set({ selected: true }),
    };
  }

  collectionEvents() {
    return { 'change:selected': 'keepOneSelected' };
  }

  /**
   * Runs before the tabs are drawn, so the main file stands first from the start.
   */
  initialize() {
    const { collection } = this;
    const main = collection.find((entry) => entry.get('contentType') === 'attachment' && entry.get('isMain'));
    if (main) {
      collection.remove(main);
      collection.unshift(main);
    }
    const usable = collection.reject((entry) => entry.get('referenceObject')?.get('broken'));
    // A lone tab for the text itself tells nothing.
    if (usable.length <= 1 && collection.first()?.get('contentType') === 'language') collection.reset();
  }

  onRender() {
    if (this.collection.isEmpty()) this.triggerMethod('render:empty');
  }

  /**
   * Clearing the others fires this handler again with `selected` false, and the first line ends
   * that round.
   */
  keepOneSelected(entry: Entry, selected: boolean): void {
    if (!selected) return;
    for (const other of this.collection.models) if (other !== entry) other.set({ selected: false });
  }

  onKeydown(event: JQuery.KeyDownEvent): void {
    const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    const tabs = [...this.el.children] as HTMLElement[];
    const current = tabs.indexOf(event.target as HTMLElement);
    if (!step || current < 0) return;
    event.preventDefault();
    // Wraps at both ends. With three tabs, left from the first gives -1, which `at` reads as the
    // last; right from the last gives 3 % 3 = 0, the first. This moves the focus and selects
    // nothing.
    tabs.at((current + step) % tabs.length)!.focus();
  }
}
