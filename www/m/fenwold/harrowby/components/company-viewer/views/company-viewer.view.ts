/*
 * Draws one company as an article: a header with its name and place, contact facts and topics in
 * one column, and two panels for figures and news in the other. The template builds the markup
 * from the model in one go, with drawContact and drawTopics adding their sections; onRender then
 * fills the two empty regions with views that are given the company's id. A change of the model
 * draws the whole article again, panels included. The edit button changes nothing here: it
 * triggers a navigation event that carries the company's id.
 */
import { Consts } from '@/consts';
import type Company from '@/corvex/models/company.model';
import { NETWORKS } from '@/corvex/models/company.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html, safeUrl, type Html } from '@/lib/html';
import { i18next, t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { addHttpIfneeded } from '@/lib/helpers-urls';
import { mainChannel, ventChannel } from '@/message-channels';
import { CompanyFiguresView, CompanyNewsView } from './company-panels.view';

export const mayEditCompanies = () =>
  checkUserRight(Consts.MODULE_SPACE, [Consts.RIGHT_ADMIN, Consts.RIGHT_EDIT]);

/** The provider gives the code of a country; users may have typed its name. */
function nameCountry(country = ''): string {
  // Two capitals count as a code: with the interface in English, 'FR' becomes 'France', while
  // 'France' is returned as typed. Without this test, of() would throw a RangeError on a typed
  // name.
  if (!/^[A-Z]{2}$/.test(country)) return country;
  return new Intl.DisplayNames(i18next.language, { type: 'region' }).of(country) ?? country;
}

const drawSite = (address: string, name = address.replace(/^https?:\/\//, '')) =>
  html`<a href="${safeUrl(addHttpIfneeded(address))}" target="_blank" rel="noopener">${name}</a>`;

/** A company: how to reach it, its figures, its news, and the topics that follow it. */
export default class CompanyViewerView extends View<object, Company> {
  tagName() {
    return 'article';
  }

  className() {
    return 'company-viewer';
  }

  regions() {
    return { figures: '.js-figures', news: '.js-news' };
  }

  events() {
    return { 'click .js-edit': 'onClickEdit' };
  }

  modelEvents() {
    return { change: 'render' };
  }

  template() {
    const { name, logo, city, country, isEdited } = this.model.attributes;
    // The filter drops a missing city or country, so that no stray comma is left.
    const place = [city, nameCountry(country)].filter(Boolean).join(', ');
    return html`<header class="company-viewer__header">
        ${logo && html`<img class="company-viewer__logo" src="${safeUrl(logo)}" alt="" />`}
        <div class="company-viewer__titles">
          <h1>${name}</h1>
          <p>${[place, isEdited && t('harrowby:company.edited')].filter(Boolean).join(' · ')}</p>
        </div>
        ${
          mayEditCompanies() &&
          html`<button class="btn btn-raised js-edit print-hide" type="button">
            <i class="icon icon-pencil" aria-hidden="true"></i> ${t('main:common.edit')}
          </button>`
        }
      </header>
      <div class="company-viewer__columns">
        <div>${this.drawContact()} ${this.drawTopics()}</div>
        <div>
          <div class="js-figures"></div>
          <div class="js-news"></div>
        </div>
      </div>`;
  }

  onRender() {
    // Runs after each drawing, so a changed model gets new panels as well; the model must have its
    // id by then.
    const companyId = this.model.id!;
    this.showChildView('figures', new CompanyFiguresView({ companyId }));
    this.showChildView('news', new CompanyNewsView({ companyId }));
  }

  onClickEdit(): void {
    const type = Consts.TYPE_COMPANY_EDIT;
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [type], ids: { [type]: this.model.id } });
  }

  private drawContact(): Html {
    const { model } = this;
    const { address1, address2, postalCode, city, country, phones, emails, websites } = model.attributes;
    const town = [postalCode, city].filter(Boolean).join(' ');
    // Each row pairs the last part of a translation key with its values; a list that the company
    // lacks stays undefined and falls to the empty default below.
    const facts: [string, (Html | string | undefined)[] | undefined][] = [
      ['address', [address1, address2, town, nameCountry(country)]],
      ['phone', phones?.map((phone) => html`<a href="tel:${phone.replaceAll(/[^+\d]/g, '')}">${phone}</a>`)],
      ['email', emails?.map((email) => html`<a href="mailto:${email}">${email}</a>`)],
      ['website', websites?.map((address) => drawSite(address))],
      [
        'networks',
        NETWORKS.map(
          (name) =>
            model.get(name) && drawSite(model.get(name), t(`main:social.${name.replace('_url', '')}`)),
        ),
      ],
    ];
    // A fact with no value left loses its label too: two phones and no email give one label with
    // two lines for the phones, and nothing for email.
    const known = facts.flatMap(([name, values = []]) => {
      const lines = values.filter(Boolean).map((line) => html`<dd>${line}</dd>`);
      return lines.length > 0
        ? [
            html`<dt>${t(`harrowby:company-edit.${name}`)}</dt>
              ${lines}`,
          ]
        : [];
    });
    return html`<section class="company-panel">
      <h2>${t('harrowby:company.contact')}</h2>
      ${known.length > 0 ? html`<dl>${known}</dl>` : html`<p>${t('harrowby:company.no-contact')}</p>`}
    </section>`;
  }

  private drawTopics(): Html | undefined {
    // An entity's area stands for all of its pages.
    const pages = this.model.get('dashboards').filter((page) => page.get('identifier') !== 'page_entity');
    const links = pages.map((page) => {
      // An entity's area links to the entity itself; an ordinary page, or an area whose entity
      // isn't there, links to the dashboard. The first character of the path gives way to the '#'.
      const entity = page.isEntityArea() && page.get('entity');
      const path = entity
        ? mainChannel.request('controller:buildUrlForState', Consts.TYPE_ENTITY, entity.id)
        : mainChannel.request('controller:buildUrlForState', Consts.TYPE_DASHBOARD, page.id);
      return html`<li><a href="#${path.slice(1)}">${page.get('name')}</a></li>`;
    });
    if (links.length === 0) return undefined;
    return html`<section class="company-panel">
      <h2>${t('harrowby:company.topics')}</h2>
      <ul>
        ${links}
      </ul>
    </section>`;
  }
}
