/*
 * Gives widgets that list conversations their common parts: a settings bar, a paged list and
 * entries that open an overview. A subclass supplies `drawItem`, calls `showList` with its request
 * and fills the bar through `showBar`. Changed settings go to the server through `sendSettings`.
 * Events on the hub make the widget update itself, so a publication from another box on the page
 * appears without a reload.
 */
import { tellFailure } from '@classic/dialogs/tell-failure';
import { CONVERSATION_CLASSES, countLabel, createEntry } from '@classic/document/conversation/entries';
import { LIST_REQUEST, type ConversationEntry } from '@classic/document/conversation/protocol';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import type { Fields } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { removeNode } from '@classic/shell/owner';
import { Paginator } from '@classic/widget/paginator';
import { html, textOf, type Html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { openLate } from '@/lib/navigation/leaving';
import type { WidgetId, WidgetRecord } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';
import { keepingFocus } from './fields';

/**
 * The overview's module is fetched only when somebody opens an entry.
 */
const loadOverview = lazy(() => import('@classic/document/conversation/overview'));

const CHANGES = [
  ClassicEvents.ON_QUESTION_UPLOADED,
  ClassicEvents.ON_MESSAGE_UPLOADED,
  ClassicEvents.ON_KMDOC_UPLOADED,
  ClassicEvents.ON_QIV_DOC_DELETED,
  ClassicEvents.GROUP_FOLLOW_CHANGED,
];

/** Opens the publication; with `data-reply`, ready for an answer. */
export const opener = (label: Html, reply = false) =>
  html`<button type="button" class="conso-entry__open" ${reply && html`data-reply`}>${label}</button>`;

export const titleBlock = ({ publication }: ConversationEntry) =>
  html`<div class="title">${opener(html`${textOf(publication.title)}`)}</div>`;

export const contributionsBlock = ({ contributions_count: count }: ConversationEntry) =>
  html`<div class="contributions">
    <span class="contributions_count">${opener(countLabel(count), true)}</span>
  </div>`;

/** A conversation whose title, icon and counter open its overview. */
export function openingEntry({ id }: ConversationEntry, content: Html): HTMLElement {
  const entry = createEntry(`conso-entry--opens ${CONVERSATION_CLASSES}`, content);
  // The overview reports a new count through this. The text changes inside the button, which
  // therefore stays and can still be pressed; the content must hold a `contributionsBlock`.
  const onCount = (count: number) =>
    showFragment(entry.querySelector('.contributions_count > *')!, countLabel(count));
  // One listener serves title, icon and counter. `closest` also finds the button when something
  // inside its label was hit. Only the counter has `data-reply`, so title and icon open the
  // overview without preparing an answer.
  entry.addEventListener('click', ({ target }) => {
    const pressed = target instanceof Element && target.closest('.conso-entry__open, .publication-icon');
    if (!pressed) return;
    const reply = pressed.hasAttribute('data-reply');
    openLate(loadOverview(), (showOverview) => showOverview(id, { reply, onCount })).catch(tellFailure);
  });
  return entry;
}

/** A paged list of what is published in the groups, below a bar of settings. It follows what the page publishes. */
export abstract class ConsoListWidget<Entry> extends qivSpaceWidget {
  /**
   * Kept for the widget's whole life, so the values in it can be read between two drawings.
   */
  readonly filters_node = createNode(html`<div class="km_filters clearfix SpaceItemBorder"></div>`);
  paginator?: Paginator<Entry>;

  constructor(id: WidgetId, record?: WidgetRecord) {
    super(id, record);
    for (const name of CHANGES) hub.listen(name, () => void this.updateWidget(), this.owner.signal);
    // The bar stands beside the content node, not in it, so it has to be removed separately.
    this.owner.onEnd(() => removeNode(this.filters_node));
  }

  abstract drawItem(entry: Entry): HTMLElement;

  /**
   * Each call starts a new paginator. The given fields come last and so win over those of
   * `LIST_REQUEST`.
   */
  protected showList(fields: Fields, perPage: number): void {
    this.paginator = new Paginator({
      data: { ...LIST_REQUEST, ...fields },
      perPage,
      drawItem: (entry: Entry) => this.drawItem(entry),
    });
    this.paginator.setNode(this.getAnchorContentNode());
    void this.paginator.draw();
  }

  protected showBar(fill: (bar: HTMLElement) => void): void {
    const bar = this.filters_node;
    keepingFocus(bar, () => {
      showFragment(bar, html``);
      fill(bar);
      // Inserted only when it isn't in the page yet. Without a content node it is filled but stays
      // outside, and a later call puts it in.
      if (!bar.isConnected) this.contentNode?.before(bar);
    });
  }

  /** After a failure the bar goes back to what the list still shows. */
  protected sendSettings(fields: Fields): Promise<void> {
    return this.updateWidget(false, {
      ...fields,
      overridecache: 1,
      onFailure: (error) => {
        // The configuration still has the old values here, so drawing the bar from it undoes the
        // user's choice.
        this.renderDecoration();
        tellFailure(error, htmlLabel('conso_error_jquery'));
      },
    });
  }
}
