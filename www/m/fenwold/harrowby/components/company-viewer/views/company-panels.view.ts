/*
 * Loads one collection for a company and draws it as a panel that is waiting, failed or ready.
 * Creating the view starts the request; its outcome sets the state, and each change of state draws
 * a rendered panel again. The retry button, there only after a failure, runs the same load once
 * more. The base class keeps this cycle, and the subclasses give the text keys, the collection and
 * the drawing of its content.
 */
import CompanyMarketNews from '@/corvex/collections/company-market-news.coll';
import CompanyStatistics from '@/corvex/collections/company-statistics.coll';
import { formatUnixTimestamp } from '@/lib/helpers/helpers-dates';
import { html, safeUrl, type Html } from '@/lib/html';
import { currentLanguage, t } from '@/lib/i18n';
import { View, type AnyCollection, type AnyModel, type Id } from '@/lib/mvc';
import { formatNumber } from '@/lib/numbers';

/** Something that the outside provider tells of a company. When he fails to, the panel says so in its own place. */
abstract class CompanyPanelView<C extends AnyCollection> extends View<{ companyId: Id }, AnyModel, C> {
  declare private state: 'waiting' | 'failed' | 'ready';

  /** Begins the keys of its texts. */
  protected abstract subject(): string;
  protected abstract createCollection(companyId: Id): C;
  /**
   * Called only when the collection is loaded and has at least one model, so it needs no case for
   * an empty one.
   */
  protected abstract drawContent(): Html;

  tagName() {
    return 'section';
  }

  className() {
    return 'company-panel';
  }

  events() {
    return { 'click .js-retry': 'load' };
  }

  initialize() {
    // The collection has to be there before load fetches it. As load also sets the state, the
    // first draw already finds one.
    this.collection = this.createCollection(this.options.companyId);
    this.load();
  }

  template() {
    return html`<h2>${t(`harrowby:company.${this.subject()}`)}</h2>
      ${this.drawState()}`;
  }

  load(): void {
    // Set before the request, so that a retry replaces the alert and its button with the progress
    // bar, and no second click can start another request meanwhile.
    this.setState('waiting');
    const request = this.collection.fetch();
    request.done(() => this.setState('ready')).fail(() => this.setState('failed'));
  }

  private setState(state: typeof this.state): void {
    this.state = state;
    // The first call comes from initialize, before any render, and only notes the state. An answer
    // that arrives after the view is destroyed draws nothing.
    if (this.isRendered() && !this.isDestroyed()) this.render();
  }

  private drawState(): Html {
    if (this.state === 'waiting') {
      return html`<div
        class="company-panel__waiting"
        role="progressbar"
        aria-label="${t('main:dialog.wait')}"
      ></div>`;
    }
    if (this.state === 'failed') {
      return html`<p role="alert">
        ${t('harrowby:company.failed')}
        <button class="btn btn-flat js-retry" type="button">${t('harrowby:layout.retry')}</button>
      </p>`;
    }
    // A loaded but empty collection has its own text: with the subject "news" the key is
    // harrowby:company.no-news.
    return this.collection.length > 0
      ? this.drawContent()
      : html`<p>${t(`harrowby:company.no-${this.subject()}`)}</p>`;
  }
}

export class CompanyFiguresView extends CompanyPanelView<CompanyStatistics> {
  protected subject() {
    return 'figures';
  }

  protected createCollection(id: Id) {
    return new CompanyStatistics([], { id });
  }

  protected drawContent() {
    // Sorted into a new array, so the collection keeps its order while the columns run from the
    // oldest year on: 2021, 2019 becomes 2019, 2021.
    const years = this.collection.map(({ attributes }) => attributes).toSorted((a, b) => a.year - b.year);
    // Both rows go through the same sorted years as the heading, so figures stay under their year.
    // A null or undefined figure becomes a dash, but 0 is shown as a number.
    const drawRow = (name: 'employees' | 'revenue') =>
      html`<tr>
        <th scope="row">${t(`harrowby:company.${name}`)}</th>
        ${years.map(({ [name]: figure }) => html`<td>${figure == null ? '–' : formatNumber(figure, currentLanguage())}</td>`)}
      </tr>`;
    return html`<table>
      <tr>
        <td></td>
        ${years.map(({ year }) => html`<th scope="col">${year}</th>`)}
      </tr>
      ${drawRow('revenue')} ${drawRow('employees')}
    </table>`;
  }
}

export class CompanyNewsView extends CompanyPanelView<CompanyMarketNews> {
  protected subject() {
    return 'news';
  }

  protected createCollection(id: Id) {
    return new CompanyMarketNews([], { id, companyId: id });
  }

  /**
   * An item for which safeUrl gives no address keeps its title as plain text, without a link.
   */
  protected drawContent() {
    return html`<ul class="company-panel__news">
      ${this.collection.map(({ attributes: { title, url, date } }) => {
        const address = safeUrl(url);
        return html`<li>
          ${address ? html`<a href="${address}" target="_blank" rel="noopener">${title}</a>` : html`<span>${title}</span>`}
          ${date && html`<small>${formatUnixTimestamp(date, 'L')}</small>`}
        </li>`;
      })}
    </ul>`;
  }
}
