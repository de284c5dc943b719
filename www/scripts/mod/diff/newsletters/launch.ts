import { createComponentFullScreen } from '@classic/bridges/components';
import { createStateView } from '@classic/bridges/state-view';
import { createView } from '@classic/bridges/views';
import { byId } from '@classic/shell/nodes';
import { NEWSLETTER_EDITOR } from '@classic/document/list/follow-documents';
import { openBasket } from '@classic/mod/diff/basket';
import { pageView } from '@classic/page/page-view';
import { Consts } from '@/consts';
import { Events } from '@/events';
import Basket from '@/corvex/models/basket.model';
import type { NewsletterEdit } from '@/fenwold/korvane/components/basket/views/basket-content.view';
import { EventBus } from '@/lib/event-bus';
import type { Id } from '@/lib/mvc';
import { korvaneChannel, ventChannel } from '@/message-channels';

export interface WizardParameters {
  /** None for a new newsletter. */
  id?: Id;
  /** Ids of documents, between commas. */
  docList?: string;
  basketId?: Id;
  /** The step to open first. */
  startFrom?: string;
}

/** The server drew the list below the editor, and doesn't know what was saved meanwhile. */
function refreshList(): void {
  if (byId('newsletter_list')) pageView.requestContent('mod=diff&section=newsletters');
  // Some of the basket's documents may have been taken out, or all once they were sent.
  const { id } = openBasket() ?? {};
  const held =
    id &&
    Basket.find(id)
      ?.get('articles')
      .map((article) => String(article.get('article')?.id));
  const shown = window.article_list?.articlelist ?? [];
  if (!held || (held.length === shown.length && shown.every((document) => held.includes(document)))) return;
  // The editor goes first.
  setTimeout(() => ventChannel.trigger(Events.BASKET_REFRESH, id));
}

/** Opens the newsletter editor over the page. */
export function displayNewsletterWizard({
  id,
  docList,
  basketId,
  startFrom,
}: WizardParameters = {}): boolean {
  EventBus.$off(Events.ON_DOCUMENT_ATTRIBUTE_CHANGE, refreshList);
  EventBus.$on(Events.ON_DOCUMENT_ATTRIBUTE_CHANGE, refreshList);
  void createComponentFullScreen({
    containerId: NEWSLETTER_EDITOR,
    module: 'corvex',
    component: 'newsletter-wizard',
    componentName: 'NewsletterAdmin',
    // Those that are undefined take the editor's defaults.
    componentOptions: { propValues: { id: id ?? '', docList, basketId, startFrom } },
  });
  return true;
}

/** Shows what a newsletter has sent; `title` names the way back. */
export function displayNewsletterHistory(newsletterId: Id, title: string): void {
  createStateView({
    type: 'TYPE_NEWSLETTER',
    ids: { [Consts.TYPE_NEWSLETTER]: newsletterId },
    cfg: { withHistory: true, withOwners: true },
    absolute: true,
    breadcrumbBackLabel: title,
  });
}

export function displayBasketHeader(basketId: Id): void {
  const edit = ({ basketId: asking, newsletterId, startFrom }: NewsletterEdit) => {
    if (String(asking) === String(basketId))
      displayNewsletterWizard({ id: String(newsletterId), basketId: String(basketId), startFrom });
  };
  void createView({
    target: byId(`basket_header_${basketId}`),
    where: 'replace',
    component: 'basket',
    view: 'basket-content',
    regionId: `basket_header_region_${basketId}`,
    viewOptions: { basketId },
    onRender: (view) => view.listenTo(korvaneChannel, Events.NEWSLETTER_EDIT, edit),
  });
}
