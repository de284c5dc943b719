/*
 * Turns a model into the HTML of a result card. drawCard lets cardOf choose a builder by the
 * model's class; the builder returns a plain Card with picture, name, aside and lines, and
 * drawCard puts these into one common markup. Builders may leave false or empty values in a Card,
 * since drawCard drops empty lines and draws no picture frame without a picture. The js- classes
 * in the markup are what the row view attaches its buttons to.
 */
import App from '@/app';
import Company from '@/corvex/models/company.model';
import Dashboard from '@/corvex/models/dashboard.model';
import Entity from '@/corvex/models/entity.model';
import Newsletter from '@/corvex/models/newsletter.model';
import type PublishedTopic from '@/corvex/models/published-topic.model';
import type Widget from '@/corvex/models/widget/widget.model';
import { displayAvatar, displayCompanyLogo, formatTimestamp } from '@/lib/helpers/helpers-templates';
import { html, safeUrl, type Html, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyModel } from '@/lib/mvc';
import { getVelquorUrl } from '@/lib/helpers-urls';
import { addressOf, dashboardOf } from './result-links';

/**
 * Not every kind of card heeds these: shortMode affects company cards and the name's markup, the
 * other two only newsletters.
 */
export interface CardOptions {
  /** For the narrow rows of the quick search. */
  shortMode?: boolean;
  displayAvatar?: boolean;
  displayDashboards?: boolean;
}

/**
 * Everything but the name can be missing; falsy lines are filtered out when the card is drawn.
 */
interface Card {
  picture?: HtmlValue;
  name: string;
  /** Beside the name, where there is room. */
  aside?: HtmlValue;
  lines?: readonly HtmlValue[];
}

const defaultPicture = (name: string) =>
  html`<img src="${getVelquorUrl(`fenwold/harrowby/assets/img/metasearch/${name}.svg`)}" alt="" />`;

/**
 * Skips missing names, so that no separator is left over: 'A', null and 'B' give "A > B", and no
 * names at all give an empty string.
 */
const joinNames = (...names: (string | null | undefined)[]) => names.filter(Boolean).join(' > ');

/** Where a topic is published: its section and its group. */
function topicLine(topic: PublishedTopic): string {
  // A topic may have no group, and a group no section; with neither name the line is empty and
  // topicLines removes it.
  const group = topic.get('group') as AnyModel | null;
  return joinNames(
    (group?.get('section') as AnyModel | null)?.get('name') as string | undefined,
    group?.get('name') as string | undefined,
  );
}

const topicLines = (dashboard: Dashboard) => dashboard.get('publishedTopics').map(topicLine).filter(Boolean);

/**
 * An entity area goes by the title of its entity; if there is no entity or its title is empty, the
 * dashboard's own name is used.
 */
const nameOf = (dashboard: Dashboard): string =>
  ((dashboard.isEntityArea() && dashboard.get('entity')?.get('title')) as string | false) ||
  dashboard.get('name');

function entityCard(entity: AnyModel): Card {
  // Null and undefined become an empty string, so a missing text yields no line.
  const read = (name: string) => (entity.get(name) as string | null | undefined) ?? '';
  // The cropped avatar is preferred to the full one.
  return {
    picture: displayAvatar(read('title'), read('avatarCropPath') || read('avatar')),
    name: read('title'),
    lines: [read('postIt'), read('typeAndCat')],
  };
}

/**
 * An edited company is marked by a pencil beside the name in short mode, and by a line of text
 * otherwise, never by both.
 */
function companyCard(company: Company, { shortMode }: CardOptions): Card {
  const edited = t('harrowby:company-viewer.data-edited');
  const isEdited = company.get('isEdited');
  // Without dashboards this is an empty string, which also suppresses the "shown in" line below.
  const topics = company.get('dashboards').map(nameOf).join(', ');
  return {
    picture: displayCompanyLogo(company.get('logo'), company.get('name'), '', true, '100%'),
    name: company.get('name'),
    aside: shortMode && isEdited && html`<i class="icon-pencil" title="${edited}"></i>`,
    lines: [!shortMode && isEdited && edited, topics && t('harrowby:meta-search.shown-in', { topics })],
  };
}

/**
 * An entity area looks like its entity, with the places where the topic is published added below.
 * If the entity is missing, it is drawn as an ordinary topic.
 */
function dashboardCard(dashboard: Dashboard): Card {
  const entity = dashboard.isEntityArea() && dashboard.get('entity');
  if (entity) {
    const card = entityCard(entity);
    return { ...card, lines: [...card.lines!, ...topicLines(dashboard)] };
  }
  // When safeUrl returns nothing usable, the card has no picture at all, not a default one.
  const picture = safeUrl(dashboard.get('imageCropPath'));
  return {
    picture: picture && html`<img src="${picture}" alt="" loading="lazy" />`,
    name: dashboard.get('name'),
    lines: topicLines(dashboard),
  };
}

function newsletterCard(newsletter: Newsletter, options: CardOptions): Card {
  const sent = newsletter.get('latestHistorySent');
  // Both default to true, so a caller has to pass false to hide them. The first is renamed because
  // displayAvatar is already the name of an imported function.
  const { displayAvatar: hasPicture = true, displayDashboards = true } = options;
  // The date of the last sending appears once: as the last line on a small screen, else beside the
  // name. A newsletter that was never sent shows none.
  const isSmall = App.isMobileSize();
  return {
    picture: hasPicture && defaultPicture('newsletters_logo_default'),
    name: newsletter.get('name'),
    aside:
      !isSmall &&
      sent &&
      html`<time class="result-card__date">${formatTimestamp('capitalizeTime', sent)}</time>`,
    lines: [
      ...(displayDashboards ? newsletter.get('dashboards').map(nameOf) : []),
      isSmall &&
        sent &&
        html`<i class="icon-history" aria-hidden="true"></i> ${formatTimestamp('shortFormat', sent)}`,
    ],
  };
}

function widgetCard(widget: Widget): Card {
  // Without a dashboard the lines stay undefined, and drawCard falls back to an empty list.
  const dashboard = dashboardOf(widget);
  // Only the first published topic is named, even if the dashboard has several.
  const [topic] = dashboard?.get('publishedTopics').models ?? [];
  const group = topic?.get('group') as AnyModel | null | undefined;
  const section = group?.get('section') as AnyModel | null | undefined;
  return {
    picture: defaultPicture('widget_logo_default'),
    name: widget.get('name'),
    lines: dashboard && [
      joinNames(
        nameOf(dashboard),
        group?.get('name') as string | undefined,
        section?.get('name') as string | undefined,
      ),
    ],
  };
}

function cardOf(model: AnyModel, options: CardOptions): Card {
  if (model instanceof Company) return companyCard(model, options);
  if (model instanceof Dashboard) return dashboardCard(model);
  if (model instanceof Entity) return entityCard(model);
  if (model instanceof Newsletter) return newsletterCard(model, options);
  // The last case isn't checked: a model of none of the classes above is drawn as a widget.
  return widgetCard(model as Widget);
}

/** What a search shows of a company, a topic, an entity, a widget or a newsletter. */
export function drawCard(model: AnyModel, options: CardOptions = {}): Html {
  // In short mode the name is plain text; otherwise it is a link, which the row view needs for the
  // keyboard and for opening another tab.
  const { picture, name, aside, lines = [] } = cardOf(model, options);
  return html`<div class="js-listItem_inner listItem_inner result-card">
    ${picture && html`<div class="result-card__picture">${picture}</div>`}
    <div class="js-listItem_content result-card__text">
      ${options.shortMode ? html`<span class="result-card__name" dir="auto">${name}</span>` : html`<a class="result-card__name" href="${addressOf(model)}" dir="auto">${name}</a>`}
      ${lines.filter(Boolean).map((line) => html`<span class="result-card__line" dir="auto">${line}</span>`)}
    </div>
    ${aside}
    <span class="result-card__followed hidden"><i class="icon-eye" aria-hidden="true"></i></span>
    <span class="js-compare"></span>
    <span class="js-toggle"></span>
  </div>`;
}
