/*
 * Runs one test platform with an administrator’s session and checks, through injected HTTP
 * requests, what becomes of references when their target is deleted, renamed or put into the
 * trash. A test typically picks or makes a record, lets something else refer to it, changes the
 * record and reads the referrer again. The helpers share the session: ask sends the cookie that
 * beforeAll obtained, while act and list wrap ask for actions and collections. The tests also
 * share their data and undo little of it, so what one has deleted or saved stays so for those
 * after it, and their order matters.
 */
import type { FastifyInstance } from 'fastify';
import { beforeAll, expect, it } from 'vitest';
import { createPlatform } from './platform';

/* What refers to something must not outlive it unseen, nor keep its former name. */

let platform: FastifyInstance;
let cookie: string;

/**
 * Without a body the request is a GET, whatever method was given. A PATCH or DELETE that has
 * nothing to say must therefore pass an empty object, as the calls with {} below do.
 */
async function ask<Answer>(url: string, body?: object, method: 'POST' | 'PATCH' | 'DELETE' = 'POST') {
  const answer = await platform.inject({
    ...(body ? { method, payload: body } : { method: 'GET' }),
    url,
    headers: { cookie },
  });
  // An empty answer becomes null, since JSON.parse would throw on an empty string. The status code
  // is not looked at: a refusal comes back as an ordinary value, and the tests recognise it by its
  // content.
  return (answer.body ? JSON.parse(answer.body) : null) as Answer;
}

type Answer = { respType: string; YUIParam: { id: string; error?: string } };
type Items = { 'hydra:member': Record<string, unknown>[] };

/**
 * The values are spread last, beside the name of the action, in one flat body.
 */
const act = (action: string, values: object) => ask<Answer>('/ajax.php', { action, ...values });
const list = async (path: string) => (await ask<Items>(`/rest/${path}`))['hydra:member'];

beforeAll(async () => {
  platform = await createPlatform({ test: true });
  const { headers } = await platform.inject('/sign-in/admin');
  // Keeps what stands before the first semicolon, name and value, because the attributes after it
  // are meant for the browser and don’t belong in a request.
  cookie = String(headers['set-cookie']).split(';')[0]!;
  // Vitest calls the function that beforeAll returns once the tests are over, so the platform
  // doesn’t stay open.
  return () => platform.close();
});

it('forgets the pins of deleted sections, which would count among those that a person may have', async () => {
  const { id } = (await act('add_rub', { mod: 'main', id_parent: '0', name: 'Wave power' })).YUIParam;
  // The new section is pinned beside section 1, which stays. The second pin shows that the
  // deletion takes out one entry and doesn’t empty the list.
  const pins = {
    pinnedR: [
      { id, t: 1 },
      { id: 1, t: 2 },
    ],
    latestR: [],
  };
  await act('save_pin', { mod: 'main', type: 'section', data: JSON.stringify(pins) });
  await act('delete_rub', { mod: 'main', id_rubrique: id });
  const { YUIParam } = await act('get_json_tree', { mod: 'main', type: 'section' });
  // toMatchObject compares the length of arrays too, so a leftover pin would fail here although
  // the other one matches.
  expect(YUIParam).toMatchObject({ pin: { pinnedR: [{ id: 1, t: 2 }], latestR: [] } });
});

/**
 * Saves the filters as a preference of the signed-in person. They hold for later requests, so
 * countInDesk needs no parameters.
 */
const filterBy = (filters: object) =>
  ask('/rest/users/set-preference', [
    { category: 'diff', name: 'diff_search_filters', value: JSON.stringify(filters) },
  ]);
/**
 * Cuts the count out of the answer’s text, such as “1-20 of 1,204”. It is undefined when no such
 * text is there, as may be the case for an empty list, and that still differs from a real count.
 */
const countInDesk = async () =>
  /1-\d+ of [\d,]+/.exec(JSON.stringify(await ask('/ajax.php?mod=diff&section=validate')))?.[0];

it('filters the dissemination by nothing that was deleted, and by hashtags under their names of today', async () => {
  const all = await countInDesk();
  const { id } = (await act('add_rub', { mod: 'main', id_parent: '0', name: 'Tidal power' })).YUIParam;
  await filterBy({ section: Number(id), source: ['28'] });
  // Shows first that the filters do narrow the list. Otherwise the comparison after the deletions
  // would also pass if filters were ignored altogether.
  expect(await countInDesk()).not.toBe(all);
  await act('delete_rub', { mod: 'main', id_rubrique: id });
  await ask('/rest/sources/delete', { id: ['28'] });
  // The saved preference still came from before the deletions and names both the section and the
  // source, yet the count is the unfiltered one again.
  expect(await countInDesk()).toBe(all);
  // The browser's history repeats the search as it was.
  const again = await ask(`/ajax.php?mod=diff&section=validate&cx_status=all&id_rubrique=${id}&source=28`);
  expect(JSON.stringify(again)).toContain(all);
  // The comma belongs to the search: without it, 28 would also be found at the start of a number
  // such as 281.
  expect(JSON.stringify((await act('source_tree', { mod: 'diff' })).YUIParam)).not.toContain('"r":28,');

  const [hashtag] = await list('hashtags?q=ransomware');
  await filterBy({ hashtagQuery: '#ransomware' });
  const found = await countInDesk();
  // The hash sign is written as %23, since a bare one would begin the fragment of the address and
  // end the query.
  const searched = async () => (await list('capitalized-documents?filter.hashtag=%23ransomware')).length;
  const inPortal = await searched();
  await ask(String(hashtag!['@id']), { value: 'ransom' }, 'PATCH');
  // Nothing was saved again since the hashtag was renamed, so the filter kept under the former
  // name has to lead to the same documents.
  expect(await countInDesk()).toBe(found);
  // A page that was open meanwhile, or the browser's history, still knows the former name.
  await filterBy({ hashtagQuery: '#ransomware' });
  expect([await countInDesk(), await searched()]).toEqual([found, inPortal]);
});

it('deletes no section that newsletters, rules or subjects go by', async () => {
  const { id } = (await act('add_rub', { mod: 'main', id_parent: '0', name: 'Geothermal' })).YUIParam;
  // Tried three times: a newsletter holds the section first, then a document, and at last nothing
  // does.
  const remove = () => act('delete_rub', { mod: 'main', id_rubrique: id });
  await ask('/rest/newsletters/1', { rubriques: [id] }, 'PATCH');
  // The refusal names what stands in the way, here a newsletter whose name begins with “Energy”.
  expect((await remove()).YUIParam.error).toContain('“Energy');
  await ask('/rest/newsletters/1', { rubriques: [] }, 'PATCH');
  // Documents in the trash hold nobody up.
  await act('drop_on_section', { mod: 'diff', section_id: id, f_doc: '1440' });
  // The newsletter has let go by now, so this refusal is due to document 1440, which was just
  // moved into the section.
  expect((await remove()).respType).toBe('error');
  await act('ag_remove_validate', { mod: 'diff', section: 'validate', f_doc: '1440' });
  expect((await remove()).respType).toBe('OK');
});

it('a status that somebody sets late doesn’t bring back what a colleague has deleted', async () => {
  const inList = { mod: 'diff', section: 'validate', f_doc: '1441' };
  await act('ag_remove_validate', inList);
  // Three ways lead to a document’s status: this action, the one for the list, and the PATCH of
  // the document. All three are tried after the deletion, and none may take it out of the trash.
  await act('saveStatus', { mod: 'diff', id_art: '1441', value: 'publie' });
  await act('ag_status_validate', { ...inList, f_new_status: 'publie' });
  await ask('/rest/capitalized-documents/1441', { status: 'publie' }, 'PATCH');
  expect(await ask('/rest/capitalized-documents/1441')).toMatchObject({ status: 'trash' });
});

it('switches off a rule that lacks a condition since what it named was deleted', async () => {
  const [hashtag] = await list('hashtags?q=acquisition');
  // A condition holds the bare id, which is the last part of the address: “/rest/hashtags/7” would
  // give “7”.
  const named = {
    target: 'article_hashtag',
    operator: 'EQUALS',
    value: String(hashtag!['@id']).split('/').pop(),
  };
  // Two conditions, of which one goes with the hashtag. The other would match far more documents
  // alone than both did together, which is why the rule must not stay enabled.
  const { '@id': rule } = await ask<{ '@id': string }>('/rest/rules', {
    name: 'Both',
    conditions: [named, { target: 'article_title', operator: 'PRESENT', value: '' }],
    actions: [{ action: 'trash', parameter: '' }],
  });
  await ask(String(hashtag!['@id']), {}, 'DELETE');
  expect(await ask(rule)).toMatchObject({ enabled: false, conditions: [{ target: 'article_title' }] });
  // One that has none left would act on all documents.
  const [emptied] = await list('rules?q=Acquisitions');
  // Being switched off doesn’t cover this case, as somebody can still run a rule by hand; the run
  // itself has to be refused.
  expect(await ask(`${String(emptied!['@id'])}/execute`, { sections: ['1'] })).toMatchObject({
    'hydra:description': expect.stringContaining('Add a condition'),
  });
});

it('sends a newsletter to groups under their names of today', async () => {
  const [letter] = await list('newsletters?q=Energy');
  // Renames the group, then reads the recipients from the newsletter. The answer to the renaming
  // is ignored, so the helper also serves after the deletion, when there is no group left to
  // rename.
  const recipients = async (name: string) => {
    await ask('/rest/addressbook-groups/2', { name }, 'PATCH');
    return (await ask<{ programmation: { dest_ext: string[] } }>(String(letter!['@id']))).programmation
      .dest_ext;
  };
  await ask(String(letter!['@id']), { programmation: { dest_ext: ['AddressbookGroup:2:Sales:1'] } }, 'PATCH');
  // The entry was saved with “Sales” and is read with the new name. Its last number is left open,
  // as the test doesn’t depend on it.
  expect(await recipients('Sales team')).toEqual([
    expect.stringMatching(/^AddressbookGroup:2:Sales team:\d+$/),
  ]);
  await ask('/rest/addressbook-groups/2', {}, 'DELETE');
  expect(await recipients('')).toEqual([]);
  // Who chose it may still see it there, and nobody can choose it any more.
  const chosen = { programmation: { dest_ext: ['AddressbookGroup:2:Sales:1'] } };
  // Pairs the answer with the message expected in it. The message has the group’s last name,
  // “Sales team”, although the entry sent says “Sales”.
  const [answer, gone] = [
    await ask(String(letter!['@id']), chosen, 'PATCH'),
    '“Sales team” doesn’t exist any more.',
  ];
  expect(answer).toMatchObject({ violations: [{ propertyPath: 'programmation.dest_ext', message: gone }] });
  const send = () => ask(`${String(letter!['@id'])}/sendmail`, {});
  // The calls run one after the other, and the order counts: the first sending reports the group
  // that it couldn’t reach, and the second has nothing more to report.
  expect([await send(), await send()]).toEqual([{ unreached: gone }, {}]);
});

it('shows on topics no deleted document, and entities under their names of today', async () => {
  // Takes the topic as text, so a document or a name is found however deep in the widgets it
  // stands.
  const topic = async () =>
    JSON.stringify(await ask('/rest/dashboards/21?with_widgets=true&widget_with_content=true'));
  const [latest] = /\/rest\/capitalized-documents\/\d+/.exec(await topic())!;
  await ask(`${latest}/trash`, {}, 'PATCH');
  // The quotes around the address keep a longer id from matching: “/14” is no part of “/145” once
  // the closing quote is included.
  expect(await topic()).not.toContain(`"${latest}"`);

  const [entity] = await list('entities?q=Payomir');
  await ask(String(entity!['@id']), { title: 'Paygrove' }, 'PATCH');
  const named = await topic();
  expect(named).toContain('"name":"Paygrove"');
  // Looks at the fields name and label alone, since the texts of documents may go on using the
  // former name.
  expect(named).not.toMatch(/"(name|label)":"Payomir"/);
});

it('marks no document as a duplicate of a deleted one', async () => {
  const [pair] = (await list('capitalized-documents-duplicates')) as unknown as Record<
    string,
    { '@id': string }
  >[];
  // One of the pair stays and the other goes into the trash; the count is read from the one that
  // stays.
  const [kept, deleted] = [pair!.article_master!['@id'], pair!.article_duplicate!['@id']];
  const others = async () =>
    (await ask<{ duplicates: object[] }>(`${kept}?with_duplicates=true`)).duplicates.length;
  const before = await others();
  await ask(`${deleted}/trash`, {}, 'PATCH');
  expect(await others()).toBe(before - 1);
});

it('gives a restored document the status that it had', async () => {
  const document = async () =>
    ask<{ status: string; datetimePublish: number }>('/rest/capitalized-documents/1158');
  const before = await document();
  await ask('/rest/capitalized-documents/1158/trash', {}, 'PATCH');
  // The second call finds the document in the trash already. If the status were remembered anew at
  // that point, restoring would bring back “trash” instead of “publie”.
  await ask('/rest/capitalized-documents/1158/trash', {}, 'PATCH');
  await act('restore', { mod: 'diff', section: 'admin_documents', id_art: '1158' });
  const { status, datetimePublish } = await document();
  expect({ status, datetimePublish }).toEqual({ status: 'publie', datetimePublish: before.datetimePublish });
});

it('knows people by their names of today, and keeps what they have left behind', async () => {
  await ask('/rest/users/5', { name: 'Jakob Durand' }, 'PATCH');
  expect(await list('addressbook-contacts?q=Jakob Durand')).toHaveLength(1);

  // Which documents have comments depends on the hour.
  const readComments = async () => {
    // These are the documents 1400 to 1459. Document 1470, which gets a comment below, lies
    // outside, so that comment can’t become the first one.
    const ids = Array.from({ length: 60 }, (_, index) => 1400 + index);
    // Promise.all keeps the order of the ids whichever answer arrives first, so the first comment
    // before the deletion can be compared with the first one after it.
    return (await Promise.all(ids.map((id) => list(`capitalized-documents/${id}/comments`)))).flat();
  };
  const [first] = await readComments();
  // The mention is written with the former name on purpose: reading it must give the name that
  // belongs to id 5 now.
  const comment = await ask<{ '@id': string }>('/rest/capitalized-documents/1470/comments', {
    content: '@@5:Jakob Conti@@ knows',
  });
  const mention = async () =>
    (await list('capitalized-documents/1470/comments')).find((one) => one['@id'] === comment['@id'])!.content;
  expect(await mention()).toBe('@@5:Jakob Durand@@ knows');
  const writer = (first!.user as { id: string }).id;
  // The writer of the first comment may be person 5 as well; the set then keeps the same account
  // from being deleted twice.
  for (const id of new Set(['5', writer])) await act('delete_user', { mod: 'users', id_user: id });
  expect(await list('addressbook-contacts?q=Jakob Durand')).toHaveLength(0);
  expect((await readComments())[0]!.username).toBe('Former colleague');
  expect(await mention()).toBe('@@del:5@@ knows');
  const owners = (await list('dashboards?owners=all')).map((topic) => topic.owners as (object | null)[]);
  // Collects the topics that have no owner or an owner that can’t be found any more, and expects
  // none.
  expect(owners.filter((people) => people.length === 0 || people.includes(null))).toEqual([]);
  // A subject of theirs goes on in sight.
  expect(JSON.stringify(await act('get_json_tree', { mod: 'coll' }))).toContain('Reputation');
});

it('keeps whoever gets an account after he has stood in the address book in his groups', async () => {
  const contact = { name: 'Una Berg', mail: 'una@example.org', groups: ['1'] };
  await ask('/rest/addressbook-contacts', contact);
  // The address differs from the contact’s in its capital letter, and the two must still be taken
  // for the same person.
  const person = { name: 'Una Berg', email: 'Una@example.org', job: 'Buyer', group: '-1' };
  await act('create_user', { mod: 'users', ...person });
  const found = await list('addressbook-contacts?q=una@example.org');
  // One list entry of length one says two things: there is a single contact, not a second one for
  // the account, and it is still in its group.
  expect(found.map(({ groups }) => (groups as object[]).length)).toEqual([1]);
  expect(found[0]).toHaveProperty('user.email', 'Una@example.org');
});

it('lets an administrator put others into another group, and neither himself nor those who sign in by theirs', async () => {
  // Saving a user sends name and address too, so they are read first and sent back unchanged. The
  // result is the role read afterwards, not the answer to the saving.
  const move = async (id: string) => {
    const { name, email } = await ask<{ name: string; email: string }>(`/rest/users/${id}`);
    await act('save_user', { mod: 'main', id_user: id, name, email, lang: 'en', group: '-1' });
    return (await ask<{ role: string }>(`/rest/users/${id}`)).role;
  };
  // The same group is asked for all three: person 10 ends up as a reader, while 2 and 3 keep their
  // roles.
  expect([await move('10'), await move('2'), await move('3')]).toEqual(['reader', 'editor', 'admin']);
});

it('takes no comment on what has been deleted, where nobody would read it', async () => {
  await ask('/rest/capitalized-documents/1465', {}, 'DELETE');
  const comment = (about: string) =>
    ask<{ '@type': string }>(`/rest/${about}/comments`, { content: 'Well done' });
  const answers = [await comment('capitalized-documents/1465'), await comment('entity/999999')];
  expect(answers.map((answer) => answer['@type'])).toEqual(['hydra:Error', 'hydra:Error']);
});
