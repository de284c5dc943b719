import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { cleanHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, Model, View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import InputGuard from '@/ui/core/input-guard';
import { openLayer } from '@/ui/core/layers';
import { splitIntoBlocks, type Block } from './blocks';

type BlockModel = Model<Block & { position: number; selected: boolean }>;

/** How long a finger rests, in milliseconds, until it is a press. */
const PRESS = 500;

/** Triggers "tap", and "press" for a long touch or with the shift key. */
class ContentBlockItem extends View<object, BlockModel> {
  declare private wasPressed: boolean;

  className() {
    return 'content-block';
  }

  attributes() {
    return { role: 'checkbox', tabindex: '0' };
  }

  events() {
    return {
      pointerdown: 'startPress',
      pointerup: 'endPress',
      // The finger scrolls the text.
      pointercancel: 'endPress',
      pointerleave: 'endPress',
      contextmenu: (event: JQuery.ContextMenuEvent) => event.preventDefault(),
      click: 'onClick',
      keydown: 'onKeyDown',
    };
  }

  modelEvents() {
    return { 'change:selected': 'showSelection' };
  }

  template() {
    return cleanHtml(this.model.get('content'));
  }

  onRender() {
    for (const link of this.el.querySelectorAll('a')) link.removeAttribute('href');
    for (const element of this.el.querySelectorAll('[class]')) element.removeAttribute('class');
    if (!this.el.textContent.trim()) this.el.ariaLabel = t('quillet:articleViewer.picture');
    this.showSelection();
  }

  startPress(): void {
    this.wasPressed = false;
    const press = () => {
      this.wasPressed = true;
      this.trigger('press', this.model);
    };
    this.runLater(press, PRESS, 'press');
  }

  endPress(): void {
    this.own(undefined, 'press');
  }

  onClick({ shiftKey }: JQuery.ClickEvent): void {
    if (!this.wasPressed) this.trigger(shiftKey ? 'press' : 'tap', this.model);
  }

  onKeyDown(event: JQuery.KeyDownEvent): void {
    if (event.key !== ' ') return;
    event.preventDefault();
    this.trigger(event.shiftKey ? 'press' : 'tap', this.model);
  }

  showSelection(): void {
    const isSelected = this.model.get('selected');
    this.el.classList.toggle('remove', isSelected);
    this.el.setAttribute('aria-checked', String(isSelected));
  }
}

/** The text of a document as blocks, of which the reader marks those that are to go. */
export default class ArticleEditor extends CollectionView<object, Document, Collection<BlockModel>> {
  static childView = ContentBlockItem;

  /** Where a range begins. */
  declare private startFrom?: BlockModel;
  declare private remaining: () => string;
  declare private guard: InputGuard;
  declare private hasCuts: boolean;

  initialize() {
    const { blocks, remaining } = splitIntoBlocks(this.model.get('body') ?? '');
    this.remaining = remaining;
    this.guard = this.own(new InputGuard(this.el));
    this.hasCuts = false;
    this.collection = new Collection<BlockModel>(
      blocks.map((block, position) => new Model({ ...block, position, selected: false })),
    );
  }

  className() {
    return 'article-editor reading';
  }

  attributes() {
    return { role: 'group', 'aria-label': t('quillet:articleViewer.editHint'), tabindex: '-1' };
  }

  childViewEvents() {
    return { tap: 'onShortClick', press: 'onLongClick' };
  }

  onAttach() {
    this.own(openLayer({ onEscape: () => void this.leave(), coversPage: true }));
    // The text to read was longer, or shorter.
    this.el.scrollIntoView();
    this.el.focus();
  }

  onShortClick(block: BlockModel): void {
    const selected = !block.get('selected');
    block.set({ selected });
    this.startFrom = selected ? block : undefined;
    this.announceSelection();
  }

  onLongClick(block: BlockModel): void {
    if (!this.startFrom) return this.onShortClick(block);
    const ends = [this.startFrom.get('position'), block.get('position')];
    for (const other of this.collection.models) {
      const position = other.get('position');
      if (position >= Math.min(...ends) && position <= Math.max(...ends)) other.set({ selected: true });
    }
    this.startFrom = block;
    this.announceSelection();
  }

  /** Back to the text as it was. False when the reader stays with what he has cut out. */
  leave(): boolean | Promise<boolean> {
    const { model } = this;
    return InputGuard.leave(
      this.el,
      () => void ventChannel.trigger(Events.ARTICLE_EDITION_CANCELED, { model }),
    );
  }

  /** Something was cut out, and nothing else is marked. */
  canSave(): boolean {
    return this.hasCuts && this.getSelected().length === 0;
  }

  removeSelected(): void {
    const selected = this.getSelected();
    for (const block of selected) block.get('remove')();
    this.collection.remove(selected);
    this.startFrom = undefined;
    this.hasCuts = true;
    this.keepContent(() => ventChannel.trigger(Events.ARTICLE_CLEANED, { model: this.model }));
  }

  /** Gives the store what is left, for when the document is saved. */
  keepContent(success?: () => void): void {
    const { model } = this;
    // An empty text would be taken for one that isn't known.
    const body = this.remaining().trim() || '<p></p>';
    mainChannel.request('store:document:removeContent', {
      id: model.id!,
      type: model.getType(),
      body,
      success,
    });
  }

  private getSelected(): BlockModel[] {
    return this.collection.filter((block) => block.get('selected'));
  }

  private announceSelection(): void {
    const selected = this.getSelected();
    if (this.hasCuts || selected.length > 0) this.guard.noteInput();
    else this.guard.noteSave();
    ventChannel.trigger(Events.CONTENT_BLOCK_CLICKED, { selected });
  }
}
