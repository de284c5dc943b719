/*
 * Lists the incidents of sources, gives the notes of one and adds notes. `asked` turns the source
 * key and incident number of a request into the incident and its source, and `notesOf` holds back
 * private notes from users who aren't admins. Notes keep their date in seconds, and the rows sent
 * to the client have milliseconds. Adding a note changes the list from `incidentsOf` in place.
 */
import type { IncidentData, IncidentRow } from '@classic/mod/sources/monitoring/protocol';
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { notFound } from '../../core/refusal';
import { words } from '../../core/words';
import { incidentsOf, STATES, type Incident } from '../../data/incidents';
import { refuse } from '../pieces/answers';
import { modeName } from '../pieces/monitoring';
import { dateTime } from '../pieces/page';
import { table } from '../pieces/table';

const notesOf = (call: Call, incident?: Incident) =>
  incident?.notes.filter((note) => !note.private || call.may('admin')) ?? [];

/** The incident 0 is the one of the source that isn't resolved, if there is one. */
function asked(call: Call) {
  const [key, id] = [call.asked.text('sourceKey'), call.asked.number('incident_id')];
  // The source has to match even when a number is given, so a number that belongs to another
  // source ends in `notFound`. Without a number, finding nothing is a normal result, and with
  // several open incidents the last in the list is taken.
  const incident = incidentsOf(call.data).findLast(
    (one) => one.sourceId === key && (id ? one.id === id : one.state < 80),
  );
  if (id && !incident) throw notFound();
  return { incident, source: call.table('sources').get(key) };
}

export default {
  getincidents(call) {
    const raws = incidentsOf(call.data).map((incident): IncidentRow => {
      // The last note this user may see, so date and author can differ between an admin and
      // others.
      const last = notesOf(call, incident).at(-1)!;
      return {
        idReport: incident.id,
        sourceKey: incident.sourceId,
        label: call.table('sources').get(incident.sourceId)?.name ?? incident.sourceName,
        status: call.say(STATES[incident.state]),
        status_num: incident.state,
        lastDate: last.date * 1000,
        lastAuthor: last.author,
        support: last.support,
      };
    });
    return { YUIParam: { data: { raws } } };
  },

  /** The monitoring draws the notes itself; the list of sources shows the markup. */
  getdiscussionsonincident(call) {
    const { incident, source } = asked(call);
    const raws = notesOf(call, incident).map(({ text, date, ...note }) => ({
      ...note,
      date: date * 1000,
      discussion: call.say(text),
    }));
    const data: IncidentData = {
      raws,
      globalData: {
        label: source?.name ?? incident?.sourceName ?? '',
        url: source?.url,
        type: source?.mode,
        mode: source && modeName(call, source),
        creation_date: raws[0]?.date,
        modification_date: raws.at(-1)?.date,
        status_num: incident?.state,
      },
    };
    // `raws` runs from oldest to newest for the first and last dates above; the table turns it
    // round. Its dates are already in milliseconds, hence the division.
    const notes = table(
      raws.toReversed(),
      [
        { title: call.say(words('Author', 'Auteur')), cell: ({ author }) => author },
        { title: 'Date', cell: ({ date }) => dateTime(call, date / 1000) },
        { title: 'Note', cell: ({ discussion }) => discussion },
      ],
      call.say(words('This source has no open incident.', 'Cette source n’a pas d’incident en cours.')),
    );
    return { YUIParam: { data }, html: html`${notes}` };
  },

  /** A note opens an incident where there is none, and reopens one that was resolved. */
  adddiscussiononincident(call) {
    const { incident, source } = asked(call);
    const [text = ''] = call.asked.texts('discussion');
    if (!text.trim()) return refuse(call, words('The note is empty.', 'La note est vide.'));
    // The text is in whatever language its author wrote, so it stands for both.
    const note = { author: call.user.name, date: Math.floor(Date.now() / 1000), text: words(text, text) };
    const all = incidentsOf(call.data);
    // A new incident is numbered by the length of the list: after three, the next is 104. Numbers
    // stay distinct only as long as none is removed.
    if (incident) {
      incident.notes.push(note);
      // Reached only when the request gives the number, since `asked` passes over resolved
      // incidents otherwise.
      if (incident.state >= 80) incident.state = 20;
    } else if (source)
      all.push({
        id: 101 + all.length,
        sourceId: source.id,
        sourceName: source.name,
        state: 10,
        notes: [note],
      });
    else return refuse(call, words('There is no such source.', 'Cette source n’existe pas.'));
    return { YUIParam: { data: { status: true } } };
  },
} satisfies ClassicModule;
