/*
 * Turns one page of a list of documents or posts into markup, with the total, the range shown and
 * arrows to the neighbouring pages. It keeps neither the list nor the offset: an arrow carries the
 * new offset in an action to the widget, which has to render again. Each item's texts pass through
 * highLight, which marks the list's terms and the item's own keywords.
 */
import { T } from '@classic/shell/labels';
import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import { formatDate } from '@classic/shell/tools';
import { escapeHtml, Html, html, textOf } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import { actionScript } from './actions';
import { joined, outsideLink } from './cards';
import type { LabAction, LabDocument } from './protocol';

export const LT_PAGE_SIZE = 10;
export const LT_MAX_WIDTH = 900;
export const LT_DOC_TYPE_STD = 0;
export const LT_DOC_TYPE_TWEET = 1;

/**
 * Terms are sought in markup, so they are escaped like it: "r&d" is looked for as "r&amp;d". Then
 * the signs special to a pattern lose their meaning, as in "c\+\+".
 */
const asPattern = (term: string) => escapeHtml(term).replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');

export const summaryOf = ({ qbs, summary = '' }: LabDocument) => (qbs ? textOf(qbs) : summary);

/** When it was published, in seconds. */
export function timeOf({ xmlExtra }: LabDocument): number | undefined {
  // A missing date parses to NaN and becomes undefined. Zero is a valid time, so callers must
  // compare with undefined.
  const time = Number.parseInt(xmlExtra?.['QIV:T_DATE'] ?? '', 10);
  return Number.isNaN(time) ? undefined : time;
}

/** Draws a page of documents or posts. Its arrows ask the widget for another one. */
export class LabPageList {
  readonly type: number;
  page = LT_PAGE_SIZE;
  /** In pixels; 0 for no limit. */
  max_width = LT_MAX_WIDTH;
  title: string | false = false;
  terms: string[] | false = false;
  /** Terms are underlined, and have no background. */
  underline = false;
  /** The button that shows an item on the widget's map or graph, if that has it. */
  locate?: (item: LabDocument, position: number) => { label: string; action: LabAction } | undefined;

  constructor(
    /** Of its widget. */
    readonly id: string | number,
    /** Which of the widget's lists it is. */
    readonly key = 'detail',
    sourceType?: string,
    readonly color = '#FFFF00',
  ) {
    this.type = sourceType === 'twitter' ? LT_DOC_TYPE_TWEET : LT_DOC_TYPE_STD;
  }

  render(list: LabDocument[], offset = 0): Html {
    return this._render(list, offset);
  }

  _render(list: LabDocument[], offset = 0): Html {
    const { page, title, max_width } = this;
    // Of 23 items, offset 20 gives 21-23. An offset past the end, such as 30, gives 31 and 23, so
    // no range is shown and the slice is empty. A single item shows no range either.
    const [from, to] = [offset + 1, Math.min(offset + page, list.length)];
    const header = [
      html`${T('lab_total')} <b>${list.length}</b>`,
      from < to && html`${T('results')} <b>${from}-${to}</b>`,
      title && html`<b>${title}</b>`,
    ];
    return html`<div
      class="lab-list"
      data-key="${this.key}"
      style="${max_width ? `max-width: ${max_width}px` : ''}"
    >
      <div class="lab-list__header">
        <span>${joined(header, ', ')}</span>
        ${offset - page >= 0 && this.arrow('previous', T('lab_previous'), offset - page)}
        ${offset + page < list.length && this.arrow('next', T('lab_next'), offset + page)}
      </div>
      ${list.slice(offset, to).map((item, index) => this.itemMarkup(item, offset + index))}
    </div>`;
  }

  /** Terms are taken literally, and only found in the text between the tags. */
  highLight(markup: Markup, terms = this.terms): Html {
    // The pattern takes the first alternative that fits, so a longer term must precede a shorter
    // one that it begins with. An empty term would match everywhere.
    const patterns = (terms || []).filter(Boolean).toSorted((one, other) => other.length - one.length);
    if (patterns.length === 0) return asHtml(markup);
    const color = this.color || 'yellow';
    // Escaped because the colour comes from the caller and ends up in an attribute.
    const style = escapeHtml(this.underline ? `border-bottom: 1px solid ${color}` : `background: ${color}`);
    // Tags are consumed whole by the first alternative and entities by the last, so "amp" isn't
    // found within "&amp;". A term may still span an entity, as "r&amp;d" does, because its match
    // begins earlier.
    const pattern = new RegExp(`<[^>]*>|(${patterns.map(asPattern).join('|')})|&#?\\w+;`, 'gi');
    // The group is filled only when a term was found; a tag or an entity goes back unchanged. The
    // found text keeps its own case.
    const mark = (found: string, term?: string) => (term ? `<span style="${style}">${term}</span>` : found);
    return new Html(asHtml(markup).text.replace(pattern, mark));
  }

  /** `position` counts in the whole list. */
  getDocumentView(item: LabDocument, position: number): HTMLElement {
    return createNode(this.itemMarkup(item, position));
  }

  /** The same as markup, whose handlers survive being put into a text. */
  itemMarkup(item: LabDocument, position: number): Html {
    const { title, url, link, source, author, login, keywords = [], xmlExtra } = item;
    // The text is made markup before the search, so that its own angle brackets aren't taken for
    // tags.
    const marked = (text = '') => this.highLight(html`${text}`, [...(this.terms || []), ...keywords]);
    // Holds the login itself. A post without one is shown like a document, with its title as the
    // link.
    const isPost = this.type === LT_DOC_TYPE_TWEET && login;
    const [time, place] = [timeOf(item), this.locate?.(item, position)];
    // Compared with undefined, so that a time of 0 is still written.
    const about = joined([isPost && `@${login}`, source, time !== undefined && formatDate(time)], ' · ');
    return html`<div class="lab-document document-id-${xmlExtra?.['TSM:DOCID'] ?? position}">
      <p class="lab-document__title">
        ${outsideLink(link || url, isPost ? author || login : marked(title || url))}
      </p>
      <p>${isPost && title && html`${marked(title)}. `}${marked(summaryOf(item))}</p>
      <p class="lab-document__about">
        <span>${about}</span>
        ${
          place &&
          html`<button type="button" class="mdc-button" onclick="${actionScript(this.id, place.action)}">
            ${place.label}
          </button>`
        }
      </p>
    </div>`;
  }

  private arrow(way: 'previous' | 'next', label: string, offset: number): Html {
    // The handler is text that calls processAction by the widget's id; the key tells the widget
    // which of its lists to turn.
    return iconButton(way === 'next' ? 'icon-chevron-right' : 'icon-chevron-left', label, {
      'data-way': way,
      onclick: actionScript(this.id, { action: 'view', key: this.key, offset }),
    });
  }
}
