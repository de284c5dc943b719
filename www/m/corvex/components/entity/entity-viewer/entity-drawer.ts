/*
 * Runs the right-hand drawer of an entity's screen, whose content is either the panel for adding
 * things or, on small screens, the comments alone. Both toggles load their view on demand and hand
 * it to `open`, which swaps it into the layout. The comments view is kept in a field and lent to
 * the panel, so it survives a change of content and goes only with this object.
 */
import App from '@/app';
import type CommentsView from '@/corvex/components/comments/views/comments.view';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { MnObject, type AnyView } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type { ZELKLayout } from '@/ui/zelk/components/layout/ZELKLayout';
import type AddInformationsView from '@/corvex/components/entity/add-informations/add-informations.view';
import type { AddInformationsOptions } from '@/corvex/components/entity/add-informations/add-informations.view';
import type { PageViews } from './page-views';

const loadAddInformations = lazy(
  () => import('@/corvex/components/entity/add-informations/add-informations.view'),
);
const loadComments = lazy(() => import('@/corvex/components/comments/views/comments.view'));

interface DrawerOptions {
  layout: Pick<
    ZELKLayout,
    'isRightOpen' | 'isRightOver' | 'toggleRight' | 'detachDrawerView' | 'setDrawerView'
  >;
  entity: Entity;
  getPageViews(): Promise<PageViews>;
}

export const canViewComments = (entity: Entity) => Boolean(entity.get('permissions')?.comments?.view);

/** What opens beside an entity: its comments, and what can be added to it. */
export default class EntityDrawer extends MnObject<DrawerOptions> {
  /** They outlive the drawer's content, with what is being written there. */
  declare commentsView?: CommentsView;
  declare private added?: AddInformationsView;

  onBeforeDestroy() {
    // `open` spares the comments view when it clears the drawer, so it has to be destroyed here.
    this.commentsView?.destroy();
  }

  async toggle(options: AddInformationsOptions = {}): Promise<void> {
    const { layout, entity, getPageViews } = this.options;
    // With the drawer open, a request for the widgets switches the panel to them instead of
    // closing it.
    if (layout.isRightOpen() && options.openAddWidgets) return this.choose('addWidget');
    if (layout.isRightOpen() || this.isKept()) return layout.toggleRight();
    const [AddInformations, pageViews] = await Promise.all([loadAddInformations(), getPageViews()]);
    this.added = new AddInformations({
      ...options,
      entity,
      pageViews,
      canViewComments: canViewComments(entity),
      getComments: () => this.getCommentsView(),
    });
    this.open(this.added);
  }

  async toggleComments(): Promise<void> {
    const { layout, entity } = this.options;
    if (!canViewComments(entity)) return;
    if (layout.isRightOpen()) return layout.toggleRight();
    if (App.isMobileSize() && !this.isKept()) return this.open(await this.getCommentsView());
    // Starts this download alongside the panel's, rather than after it.
    loadComments.preload();
    await this.toggle();
    this.choose('showComments');
  }

  async getCommentsView(): Promise<CommentsView> {
    const Comments = await loadComments();
    const { entity } = this.options;
    // Checked after the wait, with no pause before the assignment, so two calls at once still
    // share one view.
    if (!this.commentsView || this.commentsView.isDestroyed()) {
      this.commentsView = new Comments({ model: entity, store: 'entity', entityMode: true });
      this.listenTo(this.commentsView, 'totalCommentCount', (commentCount: number) =>
        entity.set({ commentCount }),
      );
    }
    return this.commentsView;
  }

  private choose(event: string): void {
    const { entity } = this.options;
    ventChannel.trigger(Events.ENTITY_ADD_INFORMATIONS, { event, relatedEntity: entity, drawer: this.added });
  }

  /** Closed with something unfinished, it opens as it was. */
  private isKept(): boolean {
    // Compared with false because the result is undefined when no panel was made yet.
    return this.added?.isDestroyed() === false && this.added.holdsInput();
  }

  private open(view: AnyView): void {
    const { layout } = this.options;
    // The drawer may have been destroyed while the view was loading; nobody else would clean up
    // the new view.
    if (this.isDestroyed()) return void view.destroy();
    const close = () => {
      // `toggleRight` would open a closed drawer, so a late "close" has to be ignored.
      if (layout.isRightOpen()) layout.toggleRight();
    };
    this.listenTo(view, 'close', close);
    // It would lie behind the drawer.
    this.listenTo(view, 'widget:added', () => layout.isRightOver() && close());
    // It takes the place of the former one. Only the comments outlive that.
    const former = layout.detachDrawerView();
    if (former !== this.commentsView) former?.destroy();
    layout.setDrawerView(view);
    if (!layout.isRightOpen()) layout.toggleRight();
  }
}
