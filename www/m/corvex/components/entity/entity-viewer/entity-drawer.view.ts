import App from '@/app';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { hasModule, loadModule } from '@/lib/modules';
import type { AnyView, MnObject, ViewClass } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { ZELKLayout } from '@/ui/zelk/components/layout/ZELKLayout';
import type { RelationFormOptions } from '../entity-relation-editor/entity-relation-editor.view';

/** How the drawer opens: on its menu, or on one of the things that can be added. */
export interface AddInformationsOptions {
  /** Opens the catalogue of widgets. */
  openAddWidgets?: boolean;
  /** Opens the form for a relation, with these options. */
  addRelation?: RelationFormOptions;
  /** Opens the newsletters of the entity. */
  openNewsletters?: boolean;
}

const ADD_INFORMATIONS = 'corvex/components/entity/add-informations/add-informations.view';
const COMMENTS = 'corvex/components/comments/views/comments.view';

/** The base of an entity's screen: a drawer with its comments and what can be added to it. */
export default class EntityDrawerView<O extends object = object> extends ZELKLayout<O, Entity> {
  declare commentsView?: AnyView;
  declare addInformationsView?: AnyView;
  /** Shared by all pages, so that only a few widgets are asked for at a time. */
  declare protected dashboardController?: Promise<MnObject>;

  onBeforeDestroy() {
    this.commentsView?.destroy();
    this.dashboardController?.then((controller) => controller.destroy()).catch(console.error);
  }

  isMobile(): boolean {
    return App.isMobileSize();
  }

  canOpenDrawer(): boolean {
    return hasModule(ADD_INFORMATIONS);
  }

  canViewComments(): boolean {
    return Boolean(this.model?.get('permissions')?.comments?.view) && hasModule(COMMENTS);
  }

  triggerToggleAddInformationsView(options?: AddInformationsOptions | Event): void {
    this.toggleAddInformationsView(options instanceof Event ? {} : options);
  }

  toggleAddInformationsView(options: AddInformationsOptions = {}): void {
    this.toggleDrawer(options).catch(console.error);
  }

  toggleCommentsView(): void {
    if (!this.canViewComments()) return;
    this.toggleComments().catch(console.error);
  }

  private async toggleDrawer(options: AddInformationsOptions): Promise<void> {
    if (!hasModule(ADD_INFORMATIONS)) return;
    if (!this.isRightOpen()) {
      const [AddInformations, controller] = await Promise.all([
        loadModule<ViewClass>(ADD_INFORMATIONS),
        this.dashboardController,
      ]);
      if (this.isDestroyed()) return;
      this.openDrawer(
        new AddInformations({
          ...options,
          entity: this.model,
          canViewComments: this.canViewComments(),
          controller,
        }),
      );
    } else this.toggleRight();
  }

  private openDrawer(view: AnyView): void {
    this.addInformationsView = view;
    this.listenTo(view, 'close', () => {
      if (this.isRightOpen()) this.toggleRight();
    });
    // It takes the place of the former one, which is destroyed.
    this.setDrawerView(view);
    this.toggleRight();
  }

  private async toggleComments(): Promise<void> {
    const view = await this.prepareComments();
    if (this.isDestroyed()) return;
    if (this.isMobile() || !hasModule(ADD_INFORMATIONS)) {
      if (this.isRightOpen()) this.toggleRight();
      else this.openDrawer(view);
      return;
    }
    await this.toggleDrawer({});
    if (this.isRightOpen()) ventChannel.trigger(Events.ENTITY_ADD_INFORMATIONS, { event: 'showComments' });
  }

  protected async prepareComments(): Promise<AnyView> {
    const Comments = await loadModule<ViewClass>(COMMENTS);
    if (!this.commentsView || this.commentsView.isDestroyed()) {
      this.commentsView = new Comments({ model: this.model, store: 'entity', entityMode: true });
    }
    return this.commentsView;
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Something of the drawer is to be shown. */
    [Events.ENTITY_ADD_INFORMATIONS](what: { event: string; relatedEntity?: Entity }): void;
  }
}
