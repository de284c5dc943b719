/*
 * Invents articles, posts, reprints and syntheses, and can tell each of them again in English or
 * French. Every document leaves behind a function that writes its text in a given language;
 * reprints borrow that of their original, syntheses build theirs from those of the articles they
 * cite, and translate uses them later. The captured documents are made oldest first, because
 * reprints and syntheses look back at earlier ones, and are sorted only at the end.
 */
import { spoken, words, type Language } from '../core/words';
import { write } from './articles';
import type { Dice } from './dice';
import {
  DOCUMENT_STATUSES,
  type Company,
  type Document,
  type DocumentText,
  type Entity,
  type Hashtag,
  type Person,
  type Place,
  type Seconds,
  type Sector,
  type Source,
  type Theme,
  type User,
} from './types';
import { firstNames, lastNames, type ThemeWords } from './vocabulary';

/** What the documents tell about, and who brings them. */
interface Scene {
  /**
   * Sectors, themes, theme words and concepts are also reached by position, as id minus 1, so
   * their order has to match their ids.
   */
  sectors: Sector[];
  themes: Theme[];
  /** The words of each theme, in the order of the themes. */
  themeWords: ThemeWords[];
  hashtags: Hashtag[];
  places: Place[];
  companies: Company[];
  persons: Person[];
  concepts: Entity[];
  sources: Source[];
  users: User[];
  daysAgo(days: number): Seconds;
}

/**
 * Writes the same document in the language asked for, with the same result at each call.
 */
type Telling = (language: Language) => DocumentText;

/**
 * These take the ids 1 to 1500, and the syntheses go on from 1501.
 */
const CAPTURED = 1500;
const FOUND = 400;

const comments: Record<Language, string[]> = {
  en: [
    'To read before the next committee.',
    'The figures differ from our own.',
    'Worth a call to the supplier.',
  ],
  fr: ['À lire avant le prochain comité.', 'Les chiffres diffèrent des nôtres.', 'Appeler le fournisseur.'],
};

/** The documents that the platform holds, the newest first, and others that searches find elsewhere. */
export function createDocuments(scene: Scene, dice: Dice) {
  const { sectors, themes, hashtags, places, companies, persons, sources, users } = scene;
  // By document id. It is filled while the documents are made and read again by synthesis and
  // translate.
  const tellings = new Map<string, Telling>();
  // Throws for an unknown value, so the scene must hold each hashtag that write may return.
  const hashtagId = (value: string) => hashtags.find((hashtag) => hashtag.value === value)!.id;
  const personName = () => `${dice.pick(firstNames.split(' '))} ${dice.pick(lastNames.split(' '))}`;
  // Up to seven users with a vote of 1 to 3, keyed by user id. A count of zero or less draws
  // nobody, which leaves five in twelve without votes.
  const votes = () =>
    Object.fromEntries(dice.some(users, dice.between(-4, 7)).map(({ id }) => [id, dice.between(1, 3)]));

  // Draws one article, or a post if its source is a social one. The sector of the theme decides
  // which companies and sources fit. It needs at least two companies in that sector and one person
  // in the chosen company, otherwise it throws.
  function report(id: string, captured: Seconds): Document {
    const theme = dice.pick(themes);
    const sector = sectors[Number(theme.sectorId) - 1]!;
    const { subject, object } = scene.themeWords[Number(theme.id) - 1]!;
    const rivals = companies.filter(({ sectorId }) => sectorId === sector.id);
    const [company, other] = dice.some(rivals, 2) as [Company, Company];
    const person = persons.find(({ companyId }) => companyId === company.id)!;
    const place = dice.chance(0.4) ? places.find(({ id }) => id === company.placeId)! : dice.pick(places);
    // A source without a sector fits any theme.
    const source = dice.pick(sources.filter(({ sectorId }) => sectorId === sector.id || sectorId === null));
    const { lang } = source;
    // People come in tens, from 20 to 600. The year lies one to four years after the capture,
    // whose seconds are turned into milliseconds for Date.
    const numbers = {
      amount: dice.between(2, 90) * dice.pick([1, 1, 5]),
      percent: dice.between(3, 38),
      people: dice.between(2, 60) * 10,
      year: new Date(captured * 1000).getUTCFullYear() + dice.between(1, 4),
    };
    // The same choices give the same article in either language.
    const choices = dice.fork();
    // Each call forks choices again. Without that, a second call would go on rolling where the
    // first had stopped and tell another story.
    const tell = (language: Language) =>
      write(
        language,
        {
          company: company.name,
          other: other.name,
          person: person.name,
          job: person.job[language],
          place: place.names[language],
          subject: subject[language],
          object: object[language],
          ...numbers,
        },
        choices.fork(),
      );
    const { hashtag, ...text } = tell(lang);
    tellings.set(id, tell);
    const isTweet = source.type === 'social';
    // A post needs a name, while three articles in ten go without. The chance comes first so that
    // it is rolled for posts as well.
    const name = dice.chance(0.7) || isTweet ? personName() : '';
    // The picture takes only the digits of the id: "web-12" in the sector "energy" gives
    // "article-energy-12", a form that drawPicture can read. The cube in reads keeps most numbers
    // low, as a roll of 0.5 gives 30 of at most 239.
    return {
      id,
      ...text,
      ...(isTweet && { body: `<p>${text.summary}</p>` }),
      docType: isTweet ? 'tweet' : 'article',
      lang,
      translated: dice.chance(0.3) ? (lang === 'en' ? 'fr' : 'en') : null,
      url: `${source.url}/articles/${id}`,
      author: isTweet ? name.toLowerCase().replace(' ', '_') : name,
      authorName: isTweet ? name : '',
      comment: dice.chance(0.15) ? dice.pick(comments[lang]) : '',
      picture: `article-${sector.key}-${id.replace(/\D/g, '')}`,
      sourceId: source.id,
      themeId: theme.id,
      rubriqueIds: [String(100 + Number(theme.id))],
      hashtagIds: [hashtagId(hashtag), ...dice.some(theme.hashtagIds, dice.between(1, 3))],
      entityIds: [company, other, person, place, scene.concepts[Number(theme.id) - 1]!].map(
        (entity) => entity.id,
      ),
      userId: dice.pick(users).id,
      date: captured - dice.between(0, 30) * 3600,
      captured,
      status: dice.chance(0.72) ? 'publie' : dice.pick(DOCUMENT_STATUSES),
      votes: votes(),
      truth: dice.pick([4, 4, 4, 4, 3, 3, 2, 1, 0, -1]),
      mood: dice.pick([0, 1, 1, 2, 2, 3]),
      reads: Math.floor(dice.roll() ** 3 * 240),
      copyOf: null,
      citedIds: [],
    };
  }

  /** Another source prints an article that is known already, whole or without its end. */
  function reprint(original: Document, document: Document): Document {
    // Same language, since the text is taken over word for word. There has to be a second source
    // in that language.
    const others = sources.filter(({ id, lang }) => lang === original.lang && id !== original.sourceId);
    const source = dice.pick(others);
    const isWhole = dice.chance(0.5);
    const { title, summary, body, themeId, rubriqueIds, hashtagIds, entityIds, lang, translated } = original;
    // Replaces the telling that report stored for this id, so that a translation follows the
    // original's text.
    tellings.set(document.id, tellings.get(original.id)!);
    // Id, dates, reader, votes and other figures stay those of the new document. A shortened copy
    // loses the last line of its body, and its level is 70 to 92 instead of 96 to 100.
    return {
      ...document,
      title,
      summary,
      themeId,
      rubriqueIds,
      hashtagIds,
      entityIds,
      lang,
      translated,
      body: isWhole ? body : body.split('\n').slice(0, -1).join('\n'),
      docType: 'article',
      authorName: '',
      sourceId: source.id,
      url: `${source.url}/articles/${document.id}`,
      copyOf: { id: original.id, level: isWhole ? dice.between(96, 100) : dice.between(70, 92) },
    };
  }

  /** What an editor made of the recent articles on a theme. */
  function synthesis(id: string, theme: Theme, documents: Document[]): Document {
    const captured = scene.daysAgo(dice.between(0, 40));
    // Copies are left out so that no article is cited twice through a reprint.
    const onTheme = documents.filter(
      (document) => document.themeId === theme.id && document.date < captured && !document.copyOf,
    );
    // The list is still oldest first, so the end holds the latest. With few articles on the theme,
    // fewer are cited.
    const cited = onTheme.slice(-dice.between(3, 7));
    const editor = dice.pick(users.filter(({ role }) => role !== 'reader'));
    const lead = words(
      `What ${cited.length} articles of the last weeks say, in two minutes.`,
      `Ce que disent ${cited.length} articles des dernières semaines, en deux minutes.`,
    );
    const headings = words(`${theme.name.en}: in brief`, `${theme.name.fr} : l’essentiel`);
    // Asks each cited document for its text in the same language, so the whole synthesis changes
    // language at once.
    const tell = (language: Language) => ({
      title: headings[language],
      summary: lead[language],
      body: [
        `<p>${lead[language]}</p>`,
        ...cited.map((document) => {
          const { title, summary } = tellings.get(document.id)!(language);
          return `<h3>${title}</h3>\n<p>${summary}</p>`;
        }),
      ].join('\n'),
    });
    // Supplies the fields that are not set below. It also stores a telling of its own under this
    // id, so the next line must come after it.
    const blank = report(id, captured);
    tellings.set(id, tell);
    const lang = spoken(editor.lang);
    return {
      ...blank,
      ...tell(lang),
      docType: 'synthesis',
      lang,
      url: '',
      author: editor.name,
      authorName: '',
      themeId: theme.id,
      rubriqueIds: [String(100 + Number(theme.id))],
      hashtagIds: theme.hashtagIds,
      entityIds: [...new Set(cited.flatMap(({ entityIds }) => entityIds))],
      userId: editor.id,
      date: captured,
      status: 'publie',
      citedIds: cited.map((document) => document.id),
    };
  }

  const documents: Document[] = [];
  for (let index = 0; index < CAPTURED; index++) {
    // Fewer and fewer documents, the further back.
    const age = (CAPTURED - index - 1) / CAPTURED;
    // The first document is 539 days old and the last is of today. At the middle, 540 * 0.5 ** 1.7
    // gives 166 days, so half of them fall within that time.
    const document = report(String(index + 1), scene.daysAgo(Math.floor(540 * age ** 1.7)));
    // Only articles that are not copies themselves, so copyOf always leads to an original.
    const recent = documents.slice(-30).filter(({ docType, copyOf }) => docType === 'article' && !copyOf);
    documents.push(recent.length && dice.chance(0.04) ? reprint(dice.pick(recent), document) : document);
  }
  // Every second theme gets one. The index in map counts the themes that are left, so the ids have
  // no gaps.
  const syntheses = themes
    .filter((_, index) => index % 2 === 0)
    .map((theme, index) => synthesis(String(CAPTURED + index + 1), theme, documents));
  const found = Array.from({ length: FOUND }, (_, index) =>
    report(`web-${index + 1}`, scene.daysAgo(Math.floor(90 * (index / FOUND) ** 1.5))),
  );

  return {
    /** The newest first. */
    documents: [...documents, ...syntheses].toSorted((one, other) => other.captured - one.captured),
    /** What the search of other data sources finds. */
    found: found.toSorted((one, other) => other.date - one.date),
    /** A document's text in English or French. What an editor has written into it since stays as it is. */
    translate: (id: string, own: DocumentText, language: Language): DocumentText => {
      const tell = tellings.get(id);
      if (!tell) return own;
      // The text is taken to be in the other language. Both versions come from the same choices,
      // so their lines can be paired by number.
      const [from, to] = [tell(language === 'en' ? 'fr' : 'en'), tell(language)];
      const lines = to.body.split('\n');
      // A post's text is its summary.
      const known = [
        ...from.body.split('\n').map((line, index) => [line, lines[index]!]),
        [from.summary, to.summary],
      ];
      // Only passages that still read as they were written are found and exchanged; an edited line
      // matches nothing and stays. The replacements are functions because a "$" in a plain string
      // could be read as a pattern.
      return {
        title: own.title.replace(from.title, () => to.title),
        summary: own.summary.replace(from.summary, () => to.summary),
        body: known.reduce(
          (body, [line, other]) => body.replace(line!, () => other!),
          // Editors write them so.
          own.body.replaceAll('&nbsp;', '\u{A0}'),
        ),
      };
    },
  };
}
