/*
 * Moves the entries of a knowledge base between its table and plain text files with one entry on
 * each line and tabs between the columns. An import reads every line through readLine before it
 * stores anything, so one bad line leaves the base as it was. Entries that findTwin knows are then
 * overwritten in place and the others are added, and a small script tells the page the result. An
 * export goes the other way through writeLine, which puts the columns in the order that readLine
 * expects, so the two must change together.
 */
import { File } from 'node:buffer';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { Call } from '../../core/call';
import { decodeText } from '../../core/csv';
import { foldText } from '../../core/fold-text';
import { TEXT_LANGUAGES, words, type Words } from '../../core/words';
import {
  addEntry,
  baseOf,
  findTwin,
  isPosition,
  placeOf,
  tableOf,
  type Base,
  type ReadEntry,
} from '../../data/bases';
import type { BaseEntry } from '../../data/term-bases';
import { js, script } from '../pieces/script';

/** How a line of a file is written; the columns are parted by tabs. */
export const FILE_FORMS: Record<Base, Words> = {
  term: words(
    'One term on each line; after tabs its language (en, fr) and its category.',
    'Un terme par ligne ; après des tabulations, sa langue (en, fr) et sa catégorie.',
  ),
  syno: words(
    'On each line a term, a tab and its synonym; after more tabs the language, the coefficient, and “both” for both ways.',
    'Sur chaque ligne : un terme, une tabulation et son synonyme ; puis la langue, le coefficient, et « both » pour les deux sens.',
  ),
  alias: words(
    'On each line a name, a tab and its other names, parted by commas.',
    'Sur chaque ligne : un nom, une tabulation et ses autres noms, séparés par des virgules.',
  ),
  list: words(
    'On each line “!” and a name, a tab and the terms, parted by commas.',
    'Sur chaque ligne : « ! » et un nom, une tabulation et les termes, séparés par des virgules.',
  ),
  gis: words(
    'On each line a name, its longitude and its latitude, parted by tabs.',
    'Sur chaque ligne : un nom, sa longitude et sa latitude, séparés par des tabulations.',
  ),
};

/**
 * Both lines are in the form of the base "list"; their weight column is left out, which readLine
 * allows.
 */
const EXAMPLE =
  '!Rare earths\tneodymium, dysprosium, praseodymium\n!Battery metals\tlithium, cobalt, nickel\n';

/**
 * Blank parts fall out, because flatMap flattens the empty array that stands for them: "tin, ,
 * zinc" gives tin and zinc, and an empty text gives no terms.
 */
const split = (text = '') => text.split(',').flatMap((term) => term.trim() || []);

/** As the form takes it, too: French files have commas. */
const decimal = (text = '') => Number(text.replace(',', '.') || 'none');

/** The language that a cell names by its code or in words, such as "FR" and "Français"; nothing when it isn't known. */
const readLanguage = (cell: string) =>
  Object.entries(TEXT_LANGUAGES).find(([code, names]) =>
    [code, ...Object.values(names)].some((name) => foldText(name) === foldText(cell)),
  )?.[0];

/** Holds only what the line has a column for: the rest of a known entry stays. */
function readLine(base: Base, line: string): ReadEntry | undefined {
  // A column that the line lacks is undefined, while one left blank is an empty string. The code
  // below relies on that difference: an absent column leaves a known entry alone, a blank category
  // clears it.
  const [first = '', second, third, fourth, fifth] = line.split('\t').map((cell) => cell.trim());
  // Only a list's name carries the "!"; a list line without it ends up with no value and is
  // rejected on the next line.
  const value = base === 'list' ? (/^!(.+)/.exec(first)?.[1] ?? '') : first;
  if (!value) return undefined;
  // Which column names the language; the three other bases have none, and their empty string skips
  // the check below.
  const language = { term: second, syno: third, alias: '', list: '', gis: '' }[base];
  const lang = language && readLanguage(language);
  // A blank language cell passes, but one that names an unknown language makes the whole line
  // unreadable.
  if (language && !lang) return undefined;
  if (base === 'term')
    return {
      value,
      ...(lang && { lang }),
      ...(third !== undefined && { category: third }),
    };
  if (base !== 'gis') {
    // A synonym has its language in the third column, so its weight comes one column later than
    // for alias and list.
    const weight = base === 'syno' ? fourth : third;
    // The test is written as a negation so that text which isn't a number fails too, since NaN
    // compares false both ways. "0,5" is read as 0.5 and passes, "1.5" doesn't; a blank weight
    // isn't checked and leaves the coefficient out.
    if (!second || (weight && !(decimal(weight) >= 0 && decimal(weight) <= 1))) return undefined;
    const entry = { value, termsList: split(second), ...(weight && { coefficient: decimal(weight) }) };
    if (base !== 'syno') return entry;
    // A synonym stays one term even when it holds commas, so it replaces the list that split made.
    // The direction is set only if the line has a fifth column, where anything but "both" means
    // one way.
    return {
      ...entry,
      termsList: [second],
      ...(lang && { lang }),
      ...(fifth !== undefined && { isSymmetric: fifth === 'both' }),
    };
  }
  // A missing or blank coordinate becomes NaN through decimal, where a bare Number of an empty
  // text would have given 0, a real longitude.
  const place = {
    value,
    lng: decimal(second),
    lat: decimal(third),
    ...(fourth !== undefined && { termsList: split(fourth) }),
  };
  return isPosition(place) ? place : undefined;
}

/**
 * Values that an entry lacks become blank cells, because join writes undefined as nothing. A list
 * "Metals" of tin and zinc with coefficient 0.5 becomes "!Metals", "tin, zinc" and "0.5", parted
 * by tabs.
 */
function writeLine(base: Base, entry: BaseEntry): string {
  const { value, termsList, lang, category, lng, lat, coefficient = 1, isSymmetric } = entry;
  // Used where the weight is the last column, so that the usual 1 can be left out. A synonym
  // writes its coefficient in any case, since the direction follows it.
  const weight = coefficient === 1 ? [] : [coefficient];
  const others = termsList.join(', ');
  const cells = {
    term: [value, lang, category],
    syno: [value, others, lang, coefficient, isSymmetric ? 'both' : ''],
    alias: [value, others, ...weight],
    list: [`!${value}`, others, ...weight],
    gis: [value, lng, lat, others],
  };
  return `${cells[base].join('\t')}\n`;
}

/** Takes all of a file or nothing; an entry that is known gets the file's values. Answers the script that says so. */
async function importFile(call: Call): Promise<string> {
  const base = baseOf(call);
  const file = Object.values(call.body).find((value) => value instanceof File);
  // Without a file the text is empty, which gives one blank line and so no entries.
  const lines = (file ? decodeText(await file.arrayBuffer()) : '').split(/\r?\n/);
  const entries = lines.flatMap((line) => (line.trim() && readLine(base, line)) || []);
  const wrong = lines.findIndex((line) => line.trim() && !readLine(base, line)) + 1;
  const tell = (...texts: Words[]) =>
    js`parent.showInformDialog(${texts.map((text) => call.say(text)).join(' ')});`;
  // This return has to come before the loop that stores, or a file could be taken in part.
  if (wrong)
    return tell(
      words(
        `Line ${wrong} can’t be read: nothing was imported.`,
        `La ligne ${wrong} est illisible : rien n’a été importé.`,
      ),
      FILE_FORMS[base],
    );
  if (entries.length === 0)
    return tell(
      words('Choose a file that holds entries.', 'Choisissez un fichier qui contient des entrées.'),
    );
  // The form proposes the same.
  const hasLanguage = base === 'term' || base === 'syno';
  let replaced = 0;
  for (const values of entries) {
    const twin = findTwin(call, base, values);
    // Only the keys that readLine set are copied, so the columns that the file lacks keep their
    // stored values. For a new entry the defaults are spread first and the line's values win over
    // them; the person's language serves where the line names none.
    if (twin) Object.assign(twin, values);
    else addEntry(call, base, { termsList: [], ...(hasLanguage && { lang: call.language }), ...values });
    if (twin) replaced++;
  }
  // The first number includes the replaced entries: five lines of which two were known give 5 and
  // 2.
  const done = tell(
    words(`Entries imported: ${entries.length}.`, `Entrées importées : ${entries.length}.`),
    ...(replaced > 0
      ? [words(`Replaced, as they were known: ${replaced}.`, `Remplacées, car déjà connues : ${replaced}.`)]
      : []),
  );
  // Needed by the script below, whose order of cases matters: a form with a draft only gets its
  // "checkdata" box ticked, and the list is drawn again only where there is no draft. Without the
  // form the script touches nothing more.
  const place = String(new URLSearchParams(placeOf(base)));
  // The page may show something else meanwhile. Whoever has come back to the list may be writing there.
  // What was typed beside the file is still to be saved.
  return (
    done +
    js`parent.Qiv.noteChange();
      const typed = parent.Qiv.one('#kdbadd[data-has-draft] [name="checkdata"]');
      if (typed) typed.checked = true;
      else if (parent.Qiv.one('#kdbadd')?.inert) parent.Qiv.getView().requestContent(${place});
      else if (parent.Qiv.one('#kdbadd')) parent.Qiv.getView().refresh();`
  );
}

/** The files that knowledge bases are imported from and exported to. */
export function addBaseFiles(
  app: FastifyInstance,
  makeCall: (request: FastifyRequest, reply: FastifyReply) => Call,
): void {
  const TEXT = 'text/plain; charset=utf-8';
  app.get('/mod/kdbm/add-entries-import-file-example.txt', (_request, reply) =>
    reply.type(TEXT).send(EXAMPLE),
  );

  app.get('/mod/kdbm/export.php', (request, reply) => {
    const call = makeCall(request, reply);
    call.need('admin');
    const [base, ids] = [baseOf(call), call.query.list('id')];
    // Without any id the whole base is exported.
    const entries = tableOf(call, base).filter(({ id }) => ids.length === 0 || ids.includes(id));
    return reply
      .type(TEXT)
      .header('content-disposition', `attachment; filename="${base}.txt"`)
      .send(entries.map((entry) => writeLine(base, entry)).join(''));
  });

  // The answer is a page that consists of a script. It speaks to "parent", so it is meant to load
  // in a frame of the page that sent the file.
  app.post('/mod/kdbm/import.php', async (request, reply) => {
    const call = makeCall(request, reply);
    call.need('admin');
    return reply
      .type('text/html; charset=utf-8')
      .send(`<!doctype html>${script(await importFile(call)).text}`);
  });
}
