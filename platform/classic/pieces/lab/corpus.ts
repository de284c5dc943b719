/* The documents that a lab widget works on, and the forms in which it gets them. */
import type { InfoPairs, LabAction, LabDocument, Profile } from '@classic/widget/lab/protocol';
import { categoryOf } from '../../../analyses/criteria';
import { axisOf, Study, type Value } from '../../../analyses/study';
import type { Call } from '../../../core/call';
import { asText } from '../../../core/form';
import { pictureAddress } from '../../../core/picture';
import { escapeHtml } from '../../../core/web';
import { isWebAddress } from '../../../core/web-address';
import { words } from '../../../core/words';
import type { CapturedDocument } from '../../../data/captured';
import { documentsOf, seenBy } from '../../../data/widget-contents';
import type { Widget } from '../../../data/widgets';
import { pageOf } from '../../../domain/topic-pages';
import { js } from '../script';

/**
 * Gathers the documents that one widget may use and offers them to the analyses as counted values,
 * lists and labels. The constructor does the selection: it resolves the scope, fetches the rows,
 * drops what is in the trash and builds a `Study`, newest document first. The other methods read
 * that study, the widget's settings or the world of the call, and change none of them. `SCOPES`
 * names the choices that `inScope` tells apart.
 */
export const SCOPES = {
  topic: words('This topic', 'Ce sujet'),
  sector: words('The sector of this topic', 'Le secteur de ce sujet'),
  all: words('All documents', 'Tous les documents'),
};

export const sizeOf = ({ documents }: Value) => documents.length;

/**
 * "all" returns before the page is looked up. "sector" widens the page's sections to their
 * parents, and any other value, or none, means the page's own topic.
 */
function inScope(call: Call, widget: Widget) {
  const world = seenBy(widget, call.world);
  const { scope } = widget.settings;
  if (scope === 'all') return world.documents;
  const page = pageOf(widget, call);
  if (scope !== 'sector') return documentsOf(page, world);
  // Goes up one level. A section without a parent, or one that isn't found, stands for itself: if
  // A lies under S and B under nothing, A and B become S and B.
  const aboveOf = (section: string) => world.rubriques.find(({ id }) => id === section)?.parentId ?? section;
  return documentsOf({ ...page, rubriques: page.rubriques.map(aboveOf) }, world);
}

/** It lasts for one request. */
export class Corpus {
  readonly study: Study;

  constructor(
    readonly call: Call,
    readonly widget: Widget,
    only?: CapturedDocument['docType'],
  ) {
    // A document without a row in the table is left out silently.
    const rows = inScope(call, widget).flatMap(({ id }) => call.table('capitalized-documents').get(id) ?? []);
    // Without `only` the type is compared with itself, so every type passes.
    const kept = rows.filter(({ status, docType }) => status !== 'trash' && docType === (only ?? docType));
    // Newest first is relied on elsewhere: `postsOnMap` offers this order as "recent" without
    // sorting again.
    this.study = new Study(
      call,
      kept.toSorted((one, other) => other.timestamp - one.timestamp),
    );
  }

  say(en: string, fr: string): string {
    return this.call.say(words(en, fr));
  }

  setting(name: string): string {
    return asText(this.widget.settings[name]);
  }

  /** How many subjects, buzzes or posts it shows. */
  get most(): number {
    // A missing, zero or non-numeric `nb` becomes 10.
    return Number(this.setting('nb')) || 10;
  }

  values(criterion: string): Value[] {
    return this.study.values(axisOf(criterion));
  }

  /** The most frequent first. */
  concepts(...categories: string[]): Value[] {
    return this.values('concept').filter(({ id }) => categories.includes(categoryOf(id, this.study)));
  }

  periods(): Value[] {
    // The unit follows the criterion after a comma, so the widget's setting decides how long a
    // period is.
    return this.values(`date_article,${this.setting('unit')}`);
  }

  header(...more: InfoPairs): InfoPairs {
    // An unknown or missing scope is named as the topic, which matches the last case of `inScope`.
    const scope = Object.entries(SCOPES).find(([key]) => key === this.setting('scope'))?.[1] ?? SCOPES.topic;
    const query = this.setting('query');
    // The query is free text and is escaped here. The entries in `more` are added as they come.
    const searched: InfoPairs = query ? [[this.say('Words', 'Mots'), escapeHtml(query)]] : [];
    return [
      ['Corpus', this.call.say(scope)],
      ...searched,
      ['Documents', this.study.documents.length],
      ...more,
    ];
  }

  /** The script that hands an action to the widget. */
  script(action: LabAction): string {
    // The action travels as JSON text inside the script. Fields that are undefined, such as a
    // missing `phrase`, vanish in it.
    return js`processAction(${this.widget.id}, ${JSON.stringify(action)})`;
  }

  /**
   * The order of the world's places decides when a document names several. Without a known place
   * the result is undefined.
   */
  placeOf({ entities }: CapturedDocument) {
    return this.call.world.places.find(({ id }) => entities.includes(id));
  }

  listed(documents: CapturedDocument[], keywords?: string[]): LabDocument[] {
    const sources = new Map(this.call.world.sources.map(({ id, name }) => [id, name]));
    return documents.map((document) => {
      const { id, title, summary, source, docType, author, authorName, timestamp } = document;
      // Only posts are placed. For other documents this is false, and the spread below then adds
      // no coordinates.
      const place = docType === 'tweet' && this.placeOf(document);
      return {
        title,
        summary,
        keywords,
        link: `/mod.php?pid=${id}`,
        source: sources.get(source ?? ''),
        ...(docType === 'tweet' && { login: author, author: authorName }),
        xmlExtra: {
          'TSM:DOCID': id,
          'QIV:T_DATE': String(timestamp),
          ...(place && {
            'QIV:GEOLAT': String(place.lat),
            'QIV:GEOLON': String(place.lng),
            'QIV:GEOPLA': place.names[this.call.language],
          }),
        },
      };
    });
  }

  /** Of the account that has written all of some posts, if one has. */
  profileOf(posts: CapturedDocument[]): Profile | undefined {
    const [first] = posts;
    // An empty list, a single document that isn't a post, or a second author means no profile.
    if (!first || posts.some(({ docType, author }) => docType !== 'tweet' || author !== first.author))
      return undefined;
    // Taken from the whole corpus, not just from the given posts: a tooltip on 2 posts still shows
    // the account's total, say 15, and the reads of all 15.
    const own = this.study.documents.filter(({ author }) => author === first.author);
    return {
      INFO: {
        LABEL: first.authorName,
        SCREEN_NAME: first.author,
        URL: isWebAddress(first.url) ? new URL(`/${first.author}`, first.url).href : '',
        IMG: pictureAddress(own.find(({ picture }) => picture)?.picture ?? ''),
        LOCATION: this.placeOf(first)?.names[this.call.language],
      },
      DATA: [{ ID: 'lab_posts', VALUE: own.length }],
      EXTRA: { lab_reads: own.reduce((sum, { reads }) => sum + reads, 0) },
    };
  }
}
