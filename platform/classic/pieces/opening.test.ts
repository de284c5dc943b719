/*
 * Checks that people who edit the same thing at the same time do not undo each other's changes.
 * The tests open a form through the server, read its fields as a browser would, change some and
 * send them back, often from two copies opened before either is saved. One platform and one
 * signed-in session serve the whole run, so what a test saves is still there for the next.
 */
import type { FastifyInstance } from 'fastify';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { catalogue } from '../../data/widgets';
import { createPlatform } from '../../platform';

let platform: FastifyInstance;
let cookie = '';

/**
 * Fails unless the answer is a 200 that reports OK near its start. The tests rely on this failure
 * where they expect a save to be refused.
 */
async function ask(query: string, payload?: URLSearchParams): Promise<string> {
  const { body, statusCode } = await platform.inject({
    method: 'POST',
    url: `/ajax.php?${query}`,
    headers: { cookie, 'content-type': 'application/x-www-form-urlencoded' },
    payload: payload?.toString(),
  });
  expect([statusCode, body.slice(0, 100)]).toEqual([200, expect.stringContaining('"respType":"OK"')]);
  return body;
}

/** The form as a browser shows it, with all markup of the answer around it. */
async function openForm(query: string): Promise<HTMLFormElement> {
  // The reviver is used only to visit every value of the answer at any depth. It returns each one
  // unchanged and collects the strings that contain markup.
  const pieces: string[] = [];
  JSON.parse(await ask(query), (name, value: unknown) => {
    if (typeof value === 'string' && value.includes('<')) pieces.push(value);
    return value;
  });
  const page = document.createElement('div');
  // The dialog puts a form around its tabs, with a tag of the server's if it sends one.
  const isStart = (piece: string) => piece.includes('<form');
  // With an opening tag put first and left unclosed, the parser places all the pieces after it
  // inside the form.
  if (!pieces.some(isStart)) pieces.push('<form>');
  // The piece with the form tag has to come first, otherwise the fields before it would belong to
  // no form and be missing from its data.
  page.innerHTML = pieces.toSorted((one, other) => Number(isStart(other)) - Number(isStart(one))).join('');
  // The client opens those of the source's type.
  for (const fields of page.querySelectorAll('[disabled]')) fields.removeAttribute('disabled');
  return page.querySelector('form')!;
}

/** Without the action, which the client fills in when it sends the form. */
const read = (form: HTMLFormElement) =>
  new URLSearchParams(
    [...new FormData(form)].flatMap(([name, value]) => (name === 'action' ? [] : [[name, value as string]])),
  );

/**
 * Fails if the form has no such field, so a renamed field cannot go unnoticed.
 */
const type = (form: HTMLFormElement, name: string, text: string) =>
  (form.querySelector<HTMLInputElement>(`[name="${name}"]`)!.value = text);

beforeAll(async () => {
  platform = await createPlatform({ test: true });
  // Only the part before the first semicolon is sent back; the rest are attributes meant for the
  // browser.
  cookie = String((await platform.inject('/sign-in/admin')).headers['set-cookie']).split(';')[0]!;
});
afterAll(() => platform.close());

// Each row gives a name for the title, the query that opens the form, the one that saves it, and
// two fields that different people change.
it.each([
  [
    'a group',
    'mod=conso&section=group&action=form&id=1',
    'mod=conso&section=group&action=do&what=save',
    'name',
    'description',
  ],
  [
    'a subject',
    'mod=coll&ACTION_ID=SUJET_EDIT&OBJECT_ID=1&pos=both',
    'mod=coll&action=save_subject',
    'name',
    'description',
  ],
  [
    'a scenario',
    'mod=coll&ACTION_ID=SCENARIO_EDIT&OBJECT_ID=1&pos=both',
    'mod=coll&action=save_scenario',
    'name',
    'containing',
  ],
  ['a person', 'mod=main&action=edit_user&id_user=2', 'mod=main&action=save_user', 'name', 'job'],
  [
    'a source',
    'mod=sources&section=navigate&action=edit&id=1',
    'mod=sources&section=navigate&action=save',
    'name',
    'url',
  ],
  [
    'a widget',
    'mod=space&action=ag_showEditBoxDialog&boxId=Box_30',
    'mod=space&action=updateBox&save=1&boxId=Box_30',
    '_CF_item_name',
    '_CF_query',
  ],
])(
  'whoever changes one field of %s keeps what was saved since he opened it',
  async (_what, query, saving, one, other) => {
    // Both copies must be opened before the first save, so that mine still holds the old value of
    // the field that she changes.
    const [mine, hers] = [await openForm(query), await openForm(query)];
    // One text serves all rows, so it has the form of an address for the row whose second field is
    // `url`.
    type(hers, other, 'https://hers.example');
    await ask(saving, read(hers));
    type(mine, one, 'Mine');
    // This sends the outdated value of the other field along with the new name. A save that simply
    // stored all fields would lose her change.
    await ask(saving, read(mine));
    const now = read(await openForm(query));
    expect([now.get(one), now.get(other)]).toEqual(['Mine', 'https://hers.example']);

    // Her form still shows the former name.
    type(hers, one, 'Hers');
    // Now both have changed the same field. The first attempt is refused, and sending the very
    // same form again goes through, so the refusal acts as a warning and not as a lock.
    await expect(ask(saving, read(hers))).rejects.toThrow();
    await ask(saving, read(hers));
    expect(read(await openForm(query)).get(one)).toBe('Hers');
  },
);

it('a text of several lines that was only looked at is left as a colleague has written it', async () => {
  const [query, saving] = [
    'mod=conso&section=group&action=form&id=2',
    'mod=conso&section=group&action=do&what=save',
  ];
  const save = async (form: URLSearchParams, values: Record<string, string>) => {
    for (const [name, value] of Object.entries(values)) form.set(name, value);
    await ask(saving, form);
  };
  // Stored with the line ends that a browser sends, so that the next step can differ from it in
  // nothing else.
  await save(read(await openForm(query)), { description: 'One\r\ntwo' });
  const [mine, hers] = [await openForm(query), await openForm(query)].map(read);
  await save(hers!, { description: 'One\r\nthree' });
  // The description differs from the one opened only in its line ends and must not count as a
  // change. If it did, it would clash with or overwrite the colleague's text.
  await save(mine!, { name: 'Mine', description: 'One\ntwo' });
  expect(read(await openForm(query)).get('description')).toContain('three');
});

it('who replaces both the name and the words of a source is told once, before anything is saved', async () => {
  const query = 'mod=sources&section=navigate&action=edit&id=2';
  const [mine, hers] = [await openForm(query), await openForm(query)].map(read);
  const save = (form: URLSearchParams, text: string) => {
    // Both fields clash at once. If each were refused separately, the second attempt further down
    // would fail as well.
    for (const name of ['name', 'script_query']) form.set(name, text);
    return ask('mod=sources&section=navigate&action=save', form);
  };
  await save(hers!, 'Hers');
  await expect(save(mine!, 'Mine')).rejects.toThrow();
  // Neither field may be stored by a refused save; the name stands for that here.
  expect(read(await openForm(query)).get('name')).toBe('Hers');
  await save(mine!, 'Mine');
  expect(read(await openForm(query)).get('name')).toBe('Mine');
});

it('two who link sources to a section at once link both', async () => {
  const query = 'mod=plan&action=settings&id_rubrique=1';
  const [mine, hers] = [await openForm(query), await openForm(query)].map(read);
  // Adds the chosen sources to the fields as they were opened, so both requests start from the
  // same earlier state.
  const save = (form: URLSearchParams, bouquets: string) =>
    ask('mod=plan&action=save_settings', new URLSearchParams([...form, ['_CF_bouquets', bouquets]]));
  await save(hers!, '1');
  await save(mine!, '2');
  // The second save knew nothing of the first. Had it replaced the list, only "2" would be left.
  expect(read(await openForm(query)).get('opened')).toContain('"bouquets":["2","1"]');
});

it('what a group is shown, and its language, leaves each member what only he has chosen', async () => {
  const open = (who: string, id: string) => openForm(`mod=main&action=edit_${who}&id_user=${id}`);
  // Opens a fresh form each time, so the server compares with the present state. Without `lang`
  // the form's own language is sent back as it was.
  const save = async (who: string, id: string, properties: string, lang?: string) => {
    const form = await open(who, id);
    type(form, '_CF_doc_prop', properties);
    if (lang) type(form, 'lang', lang);
    await ask(`mod=main&action=save_${who}`, read(form));
  };
  const propertiesOf = async (id: string) => read(await open('user', id)).get('_CF_doc_prop');
  const languageOf = async (id: string) => read(await open('user', id)).get('lang');
  // Both are editors.
  await save('user', '5', 'source,truth|language');
  // Only what all have is ticked there.
  expect(read(await open('group', '-2')).get('_CF_doc_prop')).toBe('source|language');
  // The group's form opened with `source|language`, so the only change is `relevance` before the
  // bar. It is added for both members, while `truth` stays where each of them had it.
  await save('group', '-2', 'source,relevance|language');
  expect(await propertiesOf('5')).toBe('source,truth,relevance|language');
  expect(await propertiesOf('10')).toBe('source,date_article,author,relevance|language,truth,relevance');
  await save('user', '10', '', 'fr');
  // The language is sent back unchanged here, so the French that the person chose must survive.
  // Two lines below it does change, and then it reaches both members.
  await save('group', '-2', '');
  expect(await languageOf('10')).toBe('fr');
  await save('group', '-2', '', 'nl');
  expect([await languageOf('5'), await languageOf('10')]).toEqual(['nl', 'nl']);
});

it('a new widget of any kind whose title alone is changed keeps its other settings, and those that were never set', async () => {
  const headers = { cookie };
  // The list comes from the catalogue, so a kind added there is tested without a change here.
  const kinds = Object.entries(catalogue).flatMap(([module, { kinds }]) =>
    Object.keys(kinds).map((kind) => `${module}.${kind}`),
  );
  for (const identifier of kinds) {
    const payload = { identifier, area: '/rest/dashboards/2' };
    const created = await platform.inject({ method: 'POST', url: '/rest/widgets', headers, payload });
    const before = created.json<{ '@id': string; configurationAttributes: object }>();
    // The last part of the path is the number that the dialog's address needs.
    const id = before['@id'].split('/').pop();
    const form = await openForm(`mod=space&action=ag_showEditBoxDialog&boxId=Box_${id}`);
    type(form, '_CF_item_name', 'Mine');
    const fields = read(form);
    // The client says of each box whether it is ticked. The analysis that is to be shown has to be chosen.
    for (const { name, checked } of form.querySelectorAll<HTMLInputElement>('[type="checkbox"]'))
      fields.set(name, String(checked));
    fields.delete('_CF_n_nid');
    await ask(`mod=space&action=updateBox&save=1&boxId=Box_${id}`, fields);
    // Read through the other interface and not from the form, so that settings which the form does
    // not show are compared too.
    const after = (await platform.inject({ url: before['@id'], headers })).json<typeof before>();
    expect({ identifier, ...after }).toMatchObject({ identifier, name: 'Mine' });
    // The identifier is compared along with the settings so that a failure names the kind of
    // widget.
    expect([identifier, after.configurationAttributes]).toEqual([identifier, before.configurationAttributes]);

    // Nobody else has changed what was never set.
    const chosen = await openForm(`mod=space&action=ag_showEditBoxDialog&boxId=Box_${id}`);
    // Takes the last choice of every list, which for a list with several options is usually not
    // the one shown at first. There is no check of the values: `ask` fails if the server refuses
    // the save.
    for (const list of chosen.querySelectorAll('select')) list.selectedIndex = list.options.length - 1;
    const choices = read(chosen);
    for (const name of ['_CF_n_nid', '_CF_n_values']) choices.delete(name);
    await ask(`mod=space&action=updateBox&save=1&boxId=Box_${id}`, choices);
  }
});
