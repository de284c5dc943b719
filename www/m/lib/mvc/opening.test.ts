/*
 * Checks how the changes of an editor meet a record that others may have saved since it opened.
 * Lists are merged by the keys of their items, within a whole record by dotted names. Texts can't
 * be merged, so for them, and for rows with content, the tests ask only whether the server's value
 * is a newer one.
 */
import { expect, it } from 'vitest';
import { Collection } from './collection';
import { Model } from './model';
import { mergeList, Opening } from './opening';

/**
 * An item as the server sends it, with its id only inside the address. Keys are read as texts,
 * which is why merged items have the id '3' and not 3.
 */
const company = (id: string) => ({ '@id': `/rest/companies/${id}`, '@type': 'Company', name: id });

// Each case gives the list that the user wants, the one that the editor opened with, the server's
// present one and the result. When both took one off, 2 goes because it was there at the opening
// and the server has lost it; 1 isn't added again because the user had it and removed it.
it.each<[string, unknown[], unknown[], unknown[], unknown[]]>([
  [
    'nobody else was there: the user’s order',
    ['2', '1', '3'],
    [1, 2],
    [company('1'), company('2')],
    ['2', '1', '3'],
  ],
  ['both added one', ['1', '2'], ['1'], [company('1'), company('3')], ['1', '2', '3']],
  ['both took one off', ['2', '3'], ['1', '2', '3'], [company('1'), company('3')], ['3']],
  ['both added the same one', ['1', '2'], ['1'], [company('1'), company('2')], ['1', '2']],
  ['records', [{ id: '2' }], [], [company('3')], [{ id: '2' }, { id: '3' }]],
  ['the last one went', [], [{ id: 1 }], [company('1'), company('3')], [{ id: '3' }]],
  [
    'other names',
    [{ value: 'B' }],
    ['A'],
    [{ value: 'A' }, { value: 'C' }],
    [{ value: 'B' }, { value: 'C' }],
  ],
  [
    'recipients, whose labels change',
    ['User:2:Ada'],
    ['Group:1:Sales:3', 'User:2:Ada'],
    ['Group:1:Sales:4', 'User:2:Ada', 'x@y.example'],
    ['User:2:Ada', 'x@y.example'],
  ],
  [
    'rows with content',
    [{ id: 1, target: 'a' }],
    [],
    [{ '@id': '/x/2', target: 'b' }],
    [{ id: 1, target: 'a' }],
  ],
])('two people change a list: %s', (_case, wanted, opened, present, merged) => {
  // Added items take the shape of the first wanted one or, when the user has emptied the list, of
  // the first opened one: hence `{ id: '3' }` after the last one went.
  expect(mergeList(wanted, opened, present)).toEqual(merged);
});

it('takes the lists out of the server’s record, and leaves all else and what it lacks', () => {
  const companies = new Collection([new Model({ id: 1 })]);
  const opening = new Opening({ name: 'A', companies, 'mail.to': null, sections: [1] });
  // The opening has copied the list and still knows only 1. With the live list, 2 would count as
  // opened and since lost by the server, and the merge would drop it.
  companies.add(new Model({ id: 2 }));
  const changes = { name: 'B', companies: [{ id: 1 }, { id: 2 }], 'mail.to': ['a@b.example'], sections: [2] };
  const present = { name: 'C', companies: [company('1'), company('3')], mail: { to: ['c@d.example'] } };
  expect([opening.hasLists({ name: 'B' }), opening.hasLists(changes)]).toEqual([false, true]);
  expect([opening.hasTexts({ other: 'B', companies }), opening.hasTexts(changes)]).toEqual([false, true]);
  // `mail.to` opened as null, which counts as an empty list, so both addresses are additions. The
  // server's record has no `sections`, so the user's value stays.
  expect(opening.mergeLists(changes, present)).toEqual({
    name: 'B',
    companies: [{ id: 1 }, { id: 2 }, { id: '3' }],
    'mail.to': ['a@b.example', 'c@d.example'],
    sections: [2],
  });
  expect(opening.mergeLists(changes, undefined)).toEqual(changes);
});

it.each([
  ['is as it was', { name: 'A', mail: { subject: null } }, false],
  ['is the one that is sent', { name: 'B', mail: { subject: 'S' } }, false],
  ['was saved by somebody else', { name: 'C' }, true],
  ['was written first by somebody else', { name: 'A', mail: { subject: 'T' } }, true],
  ['is another one, which isn’t sent', { name: 'A', summary: 'T' }, false],
  ['is the same one in other markup', { summary: '<p>Tom &amp; Ann</p>\n<p>agree</p>' }, false],
  ['has another link', { summary: '<p><a href="/b">Tom</a> &amp; Ann agree</p>' }, true],
  ['isn’t told', undefined, false],
  ['has the same rows', { conditions: [{ '@id': '/1', target: 'title', value: 5 }] }, false],
  ['has another row', { conditions: [{ target: 'title', value: 'B' }] }, true],
])('knows whether a text on the server is a newer one: it %s', (_case, present, isOutdated) => {
  const summary = '<p>Tom &amp; Ann<br>agree</p>';
  const conditions = [{ target: 'title', value: '5' }];
  const opening = new Opening({ name: 'A', 'mail.subject': undefined, summary, conditions });
  // The summary is sent only in cases whose record has no name; so a newer summary beside a name
  // doesn't matter. No conditions are sent, which leaves the opened row to be compared with the
  // server's.
  const sent = {
    name: 'B',
    'mail.subject': 'S',
    conditions: [],
    ...(present && 'name' in present ? {} : { summary: 'New' }),
  };
  // Markup and white space don't count, but links do: both summaries read "Tom&Annagree", and only
  // the one with "/b" is newer. In rows, 5 equals '5'.
  expect(opening.isOutdated(sent, present)).toBe(isOutdated);
});
