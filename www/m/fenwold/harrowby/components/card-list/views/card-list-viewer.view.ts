/*
 * Draws a title, an optional description, commands for administrators and a list of cards, the
 * commands and the list in regions of one template. On render the command bar comes first, then
 * the add button if the class switches it on and the user may add, and last the list, which takes
 * the place of the waiting cards. Subclasses steer this through static fields and by overriding
 * the small methods. The edit and delete commands call methods of the model, so the view itself
 * changes nothing on the server.
 */
import { Consts, type RightName } from '@/consts';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type AnyCollection, type AnyModel, type ViewClass } from '@/lib/mvc';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import CardListView from './card-list.view';

export interface CardListViewerOptions {
  /** Classes for every item. */
  itemClasses?: string;
}

/** What the owner of a list may offer to its administrators. */
interface Editable extends AnyModel {
  /**
   * Both are optional: a command whose method the model lacks gets no button.
   */
  [Events.CALLBACK_EDIT]?(): void;
  [Events.CALLBACK_DELETE]?(): void;
}

/**
 * One of the given rights is enough. As each check below names the admin right, an administrator
 * passes them all without the narrower rights.
 */
const mayOnSpace = (...rights: RightName[]) => checkUserRight(Consts.MODULE_SPACE, rights);

/** A titled list of cards with the commands of those who look after it. Its subclasses say which cards it shows. */
export default class CardListViewerView<
  M extends Editable | undefined = AnyModel | undefined,
  C extends AnyCollection = AnyCollection,
> extends View<CardListViewerOptions, M, C> {
  /**
   * There is no default, so a subclass has to set it. It reaches the list as customCardView.
   */
  static cardView: ViewClass;
  static collectionView: ViewClass = CardListView;
  static displayAddButton = false;
  static addButtonLabel = 'main:common.addItem';

  declare private adminButtons: CollectionView;

  className() {
    return 'card-list-viewer';
  }

  regions() {
    return { adminButtons: '.js-admin-buttons', addButton: '.js-add-button', cardList: '.js-card-list' };
  }

  modelEvents() {
    return { 'change:name': 'showTitle' };
  }

  template() {
    const description = this.getDescription();
    return html`<header class="card-list-viewer__header">
        <h2 class="card-list-viewer__title">${this.getTitle()}</h2>
        <div class="js-admin-buttons"></div>
        <div class="js-add-button"></div>
        ${description && html`<p class="card-list-viewer__description">${description}</p>`}
      </header>
      <div class="js-card-list">${this.drawWaitingCards()}</div>`;
  }

  onRender() {
    this.drawAdminButtons();
    // Read from the class of the instance, so that the static values of a subclass win over those
    // above.
    const { collectionView, displayAddButton } = this.constructor as typeof CardListViewerView;
    if (displayAddButton && this.canAdd()) this.showAddButton();
    this.showChildView('cardList', new collectionView(this.getCollectionViewOptions()));
  }

  /** The rest stays, and with it the focus of who has just edited the name. */
  showTitle(): void {
    this.$('.card-list-viewer__title').text(this.getTitle());
  }

  getTitle(): string {
    // Only a missing model or a null or undefined name leads to the general text; an empty name
    // stays an empty title.
    return (this.model?.get('name') as string | undefined) ?? t('harrowby:navbar.my-topics');
  }

  getDescription(): string {
    return '';
  }

  /** What stands in the place of the cards until they are shown. */
  drawWaitingCards(): Html | undefined {
    return undefined;
  }

  getCollectionViewOptions(): object {
    const { cardView: customCardView } = this.constructor as typeof CardListViewerView;
    return { collection: this.collection, itemClasses: this.options.itemClasses, customCardView };
  }

  /** Adds a model that has just been created. */
  updateCollection(model: AnyModel): void {
    // Compares by identity, not by id: another object with the same id is still passed to add.
    if (!this.collection.models.includes(model)) this.collection.add(model);
  }

  canAdmin(): boolean {
    return mayOnSpace(Consts.RIGHT_ADMIN);
  }

  canAdd(): boolean {
    return mayOnSpace(Consts.RIGHT_ADMIN, Consts.RIGHT_ADD);
  }

  canEdit(): boolean {
    return mayOnSpace(Consts.RIGHT_ADMIN, Consts.RIGHT_EDIT);
  }

  canDelete(): boolean {
    return mayOnSpace(Consts.RIGHT_ADMIN, Consts.RIGHT_DELETE);
  }

  /**
   * Each render makes a new bar. It has to be in place before addAdminButtons runs, since the
   * buttons are put into it, and it is there, empty, even for a user without any command.
   */
  drawAdminButtons(): void {
    this.adminButtons = new CollectionView({ className: 'card-list-viewer--actions' });
    this.showChildView('adminButtons', this.adminButtons);
    this.addAdminButtons();
  }

  addAdminButtons(): void {
    const { model } = this;
    // Admin is asked before the single rights, so a user with only the edit right sees no pencil,
    // although canEdit is true for him.
    if (!model || !this.canAdmin()) return;
    if (this.canEdit() && model[Events.CALLBACK_EDIT]) {
      // Called through the model, so that the method keeps the model as its this; it is looked up
      // at the click, not when the button is made.
      this._createIconButton('pencil', () => model[Events.CALLBACK_EDIT]!(), t('main:common.edit'));
    }
    if (this.canDelete() && model[Events.CALLBACK_DELETE]) {
      this._createIconButton('trash', () => model[Events.CALLBACK_DELETE]!(), t('main:common.delete'));
    }
  }

  _createIconButton(icon: string, clickCallback: () => void, tooltip: string): void {
    const button = new ZELKBtn({ round: true, flat: true, color: 'primary', size: 'sm', icon, tooltip });
    button.on('click', clickCallback);
    this.adminButtons.addChildView(button);
  }

  /**
   * Does nothing here. A subclass that sets displayAddButton overrides it to give the click an
   * effect.
   */
  _onAddButtonClick(): void {}

  private showAddButton(): void {
    const { addButtonLabel } = this.constructor as typeof CardListViewerView;
    const button = new ZELKBtn({
      className: 'add-item-button',
      outline: true,
      icon: 'plus',
      label: t(addButtonLabel),
    });
    button.on('click', () => this._onAddButtonClick());
    this.showChildView('addButton', button);
  }
}
