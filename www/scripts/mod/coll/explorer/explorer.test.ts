/*
 * Tests the collection's forms, addresses and drag scrolling on their own, then the whole explorer
 * against a simulated server. The form tests write small markup into the page and call the checks
 * directly. The explorer tests go through `start`, which sets the user's right and opens subject
 * 2, and then look at the page and at the requests in `sent`.
 */
import { describe, expect, it, vi } from 'vitest';
import { shows, useClassicPage } from '@classic/page/classic-page.testing';
import { byId } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import InputGuard, { isInputAtStake, noteInput } from '@/ui/core/input-guard';
import { CollExplorer } from './explorer';
import { checkParams, checkScenario, checkSubject, updateScenarioMode } from './forms';
import { queryOf } from './protocol';
import { scrollStep } from './tree-drag';

const { sent } = useClassicPage();
const fill = (markup: string) => void (byId('place')!.innerHTML = markup);

describe('the forms', () => {
  // The first three rows are accepted. 100 and 999 are the highest values allowed, which 101 and
  // 1000 just exceed, and an empty `containing` passes in mode 1 only.
  it.each([
    [{ threshold: '100', max: '999' }, undefined],
    [{ threshold: '', max: '0' }, undefined],
    [{ containing: '', selmode: '1' }, undefined],
    [{ name: ' ' }, 'name'],
    [{ containing: '', selmode: '' }, 'containing'],
    [{ threshold: '101' }, 'threshold'],
    [{ threshold: 'high' }, 'threshold'],
    [{ max: '1000' }, 'max'],
    [{ max: '-1' }, 'max'],
  ])('of a scenario with %o are stopped at %s', (values, refused) => {
    // `max` is taken out because its input needs the row `max_doc` around it, unlike the others.
    const { max, ...fields } = {
      name: 'A',
      containing: 'b',
      selmode: '0',
      threshold: '5',
      max: '5',
      ...values,
    };
    const inputs = Object.entries(fields).map(([id, value]) => `<input id="${id}" value="${value}">`);
    fill(`${inputs.join('')}<p id="max_doc"><input id="max" value="${max}"></p>`);
    expect(checkScenario()?.field?.id).toBe(refused);
  });

  it('ask a section of an active subject only, and mark its row meanwhile', () => {
    fill(`<input id="name" value="A"><input id="active" type="checkbox" checked>
      <p id="input_syndication"><b class="formfield"></b><input id="hidden_syndication" value="0"></p>`);
    // Labels appear here as their keys in brackets.
    expect(checkSubject()?.message.text).toBe('[main_no_sections]');
    expect(document.querySelector('.inputtext_toolong_or_empty')).not.toBeNull();
    // The click unticks `active`. The same check then passes, and also takes off the mark that it
    // had set before.
    byId('active')!.click();
    expect(checkSubject()).toBeUndefined();
    expect(document.querySelector('.inputtext_toolong_or_empty')).toBeNull();
  });

  it('mark a name that is missing until it is typed', () => {
    fill('<p id="input_name"><b class="formfield"></b><input id="name" value=""></p>');
    expect(checkSubject()?.field?.id).toBe('name');
    expect(document.querySelector('.inputtext_toolong_or_empty')).not.toBeNull();
    // The event alone clears the mark; the value is still empty.
    byId('name')!.dispatchEvent(new Event('input'));
    expect(document.querySelector('.inputtext_toolong_or_empty')).toBeNull();
  });

  it.each([
    ['0', false, 'seuil max_doc strong weak deduplication'],
    ['1', false, 'max_doc deduplication'],
    ['0', true, ''],
  ])('show in the mode %s (watching pages: %s) the rows "%s"', (mode, isSiteDiff, shown) => {
    // All rows start hidden, so those found visible are the ones that the function has revealed.
    const rows = ['seuil', 'max_doc', 'strong', 'weak', 'deduplication'];
    fill(
      `<input id="selmode" value="${mode}">${rows.map((id) => `<p id="${id}" style="display: none"></p>`).join('')}`,
    );
    updateScenarioMode(isSiteDiff);
    expect(rows.filter((id) => byId(id)!.style.display === '').join(' ')).toBe(shown);
  });

  it('beat the caller’s values, and keep their lists whole', () => {
    // The later `a=3` replaces `a=1` in its place, both values of `s[]` stay and move together,
    // and `b=2=2` is split at its first equals sign only.
    expect(checkParams('mod=coll&a=1&s%5B%5D=1&b=2=2&a=3&s%5B%5D=4')).toBe(
      'mod=coll&a=3&s%5B%5D=1&s%5B%5D=4&b=2=2',
    );
  });
});

it('names a node to the server by its kind, its parent and its id', () => {
  // The root, with the number 0, gets the bare address, whatever the action.
  expect(queryOf({ r: 0 }, 'EDIT')).toBe('mod=coll');
  // Parent 3 and id 7 make the full id `3_7`, while the plain id stays 7.
  expect(queryOf({ r: 7, i: 6, parent: 3 }, 'EDIT')).toBe(
    'mod=coll&ACTION_ID=SCENARIO_EDIT&FULL_OBJECT_ID=3_7&OBJECT_ID=7',
  );
});

it('scrolls a drag near the edges only, and no faster outside', () => {
  // The box reaches from 100 to 500. The results fit an edge of 50 pixels with a top speed of 10:
  // 125 is halfway into the upper edge and gives -5, 490 is 10 pixels from the lower end and gives
  // 8, and 900 stays at 10.
  expect([100, 125, 300, 490, 900].map((y) => scrollStep(y, { top: 100, height: 400 }))).toEqual([
    -10, -5, 0, 8, 10,
  ]);
});

describe('the explorer', () => {
  async function start(mayAdd: boolean) {
    // Replaced by an empty function, as these tests don't look at scrolling.
    Element.prototype.scrollIntoView = () => {};
    settings.perms = { modules: { coll: { _add: mayAdd } } };
    fill('<div id="left"></div><div id="right"></div>');
    const explorer = new CollExplorer({ left: byId('left')!, right: byId('right')! });
    await explorer.IHContent({ ACTION_ID: 'SUJET_EDIT', OBJECT_ID: '2' });
    return explorer;
  }

  it('marks the subject, not the scenario of the same number, and offers no move without the right', async () => {
    await start(false);
    expect((await shows('.treeviewItem.selected')).textContent.trim()).toBe('Innovation');
    // A tree that compared bare numbers would mark the scenario too, and so two entries.
    expect(document.querySelectorAll('.treeviewItem.selected')).toHaveLength(1);
    expect(document.querySelector('.ui-draggable, [data-action=transfer]')).toBeNull();
  });

  it('sends a save once, and keeps the form when it is refused', async () => {
    const explorer = await start(true);
    await shows('.ui-draggable');
    const name = byId<HTMLInputElement>('name')!;
    name.value = 'Regulation';
    // Setting `value` from a script fires no event, so the input has to be reported by hand.
    noteInput(name);
    explorer.GoSaveSubject('coll_form', 'action=save_subject');
    // Called again while the first save is still under way; the count below shows that this one
    // sends nothing.
    explorer.GoSaveSubject('coll_form', 'action=save_subject');
    // What was typed still counts as unsaved until the server accepts it.
    expect(isInputAtStake()).toBe(true);
    expect((await shows('.labelDialogInform')).textContent).toContain('taken');
    expect(sent('save_subject')).toHaveLength(1);
    expect(name.isConnected).toBe(true);
  });

  it('leads back to what was new once it is saved, and to the tree when that is gone', async () => {
    const explorer = await start(true);
    await explorer.IHContent({ ACTION_ID: 'SUJET_NEW', OBJECT_ID: '2' });
    byId<HTMLInputElement>('name')!.value = 'Reading';
    byId<HTMLInputElement>('active')!.checked = false;
    explorer.GoSaveSubject('coll_form', 'action=save_subject');
    // The place travels as JSON in `current_path`, so it is parsed before it is compared.
    const placeOf = ({ current_path }: Record<string, string>) => JSON.parse(current_path!) as object;
    const place = await vi.waitUntil(() => sent('set_path').map(placeOf).at(-1));
    expect(place).toMatchObject({ ACTION_ID: 'SUJET_EDIT' });
    // There is no subject 999, so the selection falls back to the root of the tree.
    await explorer.IHContent({ ACTION_ID: 'SUJET_EDIT', OBJECT_ID: '999' });
    expect((await shows('.treeviewItem.selected')).textContent.trim()).toBe('Whole collection');
  });

  it('saves no form whose answer would take away what is being written beside it', async () => {
    const explorer = await start(true);
    await shows('.ui-draggable');
    // Stands beside the form under the same parent, so an answer that replaces the pane's content
    // would remove it too.
    const rule = byId('coll_form')!.parentElement!.appendChild(document.createElement('div'));
    const guard = new InputGuard(rule);
    guard.noteInput();
    rule.dispatchEvent(new Event('input', { bubbles: true }));
    explorer.GoSaveSubject('coll_form', 'action=save_subject');
    expect(sent('save_subject')).toHaveLength(0);
    // Ends the guard's claim, after which the same call that was held back above goes through.
    guard.noteSave();
    expect(isInputAtStake()).toBe(false);
    explorer.GoSaveSubject('coll_form', 'action=save_subject');
    expect(sent('save_subject')).toHaveLength(1);
    // Keeps this guard from living on into the next test.
    guard.destroy();
  });

  it('tells somebody for whom the server has no form that he lacks a subscription', async () => {
    const explorer = await start(true);
    await shows('.ui-draggable');
    // The answer succeeds but carries no form, so the pane must show the message instead of
    // staying blank.
    explorer.renderRight({ respType: 'OK', YUIParam: {} });
    expect(byId('right')!.textContent).toContain('[coll_msg_user_not_subscribed]');
  });
});
