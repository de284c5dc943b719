/*
 * Runs the functions that the server's pages call against small pieces of markup and checks what
 * they leave in the document, in a dialog, in an opened address or in an event. Settings, page
 * mode and dialogs are shared by all tests, so they are set before and put back after each.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { all, byId, one } from '@classic/shell/nodes';
import { pageState } from '@classic/shell/page-state';
import { settings } from '@classic/shell/settings';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import { processCluster } from './clusters';
import { nlyzPopUp, nlyzShowDocListInPopup } from './document-links';
import { checkAllListNlyz, postReq, select_crit, sendNlyzRequest } from './page-globals';

const told = () => one('.labelDialogInform')?.textContent;

/**
 * Sets every box, so the given values replace the earlier selection and don't add to it.
 */
function tick(...ids: string[]): void {
  for (const box of all<HTMLInputElement>('input')) box.checked = ids.includes(box.value);
}

// The two paths show up in the addresses expected below: "/" before mod.php, "/m/" before the
// pop-up's hash.
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  Object.assign(settings, { QIV_WEB_HTTP_PATH: '/', velquor_path: '/m/' });
});
// One test switches the mode to "front", and refusals leave a dialog open; either would reach into
// the next test.
afterEach(() => {
  pageState.mode = 'none';
  dialogManager.getLastDialog()?.destroy();
});

it('clusters only values that are in none yet, and recolours when a cluster goes', () => {
  // The bold element has the value's id, which is where updateCluster puts the colour.
  const row = (id: number) =>
    `<input type="checkbox" class="c_ont" name="concept,${id}" value="${id}"><b id="${id}"></b>`;
  document.body.innerHTML = `<div id="nlyz_content"><div id="list_meta">${[3, 4, 5, 8].map(row).join('')}</div>
    <div id="clusters">3,8</div><div id="cluster_checks"></div></div>`;
  const after = (...ids: string[]) => {
    tick(...ids);
    processCluster();
    return byId('clusters')!.textContent;
  };
  // With 3 and 4 checked only 4 is free, and one value makes no cluster. With 5 as well, 4 and 5
  // are free and form the second.
  expect([after('3', '4'), after('3', '4', '5')]).toEqual(['3,8', '3,8:4,5']);
  // The first swatch removes 3,8. The other cluster moves from index 1 to 0 and so changes its
  // colour, while 3 loses its own.
  one('#cluster_checks button')!.click();
  expect([byId('clusters')!.textContent, byId(3)!.style.color, byId(4)!.style.color]).toEqual([
    '4,5',
    '',
    'var(--cluster-0)',
  ]);

  window.conceptInReq = vi.fn();
  postReq('search');
  // The boxes 3, 4 and 5 are still checked from the last call.
  expect(window.conceptInReq).toHaveBeenCalledWith('search', '\\3\\ AND \\4\\ AND \\5\\');
});

it.each([
  ['delete', [], 'error_select_nlyz'],
  ['update', ['1', '2'], 'error_more_than_one'],
  ['update', ['1'], 'error_progress_nlyz'],
  ['load', ['1'], 'error_nlyz_already_loaded'],
])("refuses to %s %j of the server's list", (action, ids, message) => {
  // The box for all has no id, which keeps it out of the analyses that are counted. Only analysis
  // 1 is marked as loaded.
  document.body.innerHTML = `<form id="form_select_nlyz"><div id="nlyz_list_table"><input type="checkbox" value="all">
    <input type="checkbox" id="a" value="1" class="loaded"><input type="checkbox" id="b" value="2"></div></form>`;
  checkAllListNlyz(Object.assign(one<HTMLInputElement>('input')!, { checked: true }));
  expect(all(':checked')).toHaveLength(3);
  // The box for all stays checked in every case, so the empty selection also shows that it doesn't
  // count.
  tick('all', ...ids);
  expect([sendNlyzRequest(action), told()]).toEqual([false, `[${message}]`]);
});

it('allows the map for places alone', () => {
  document.body.innerHTML = `<p id="d_n_crit"><select name="_CF_n_crit"><option value=""><option selected>gis</select></p>
    <p id="d_n_tag"><select name="_CF_n_tag"><option value=""><option selected>size</select></p>
    <p id="d_n_graph"><select><option>Gis<option>Pie</select></p>`;
  const selects = all<HTMLSelectElement>('select');
  // Choosing the attribute empties the criterion. Without "gis" there the map is disabled, and as
  // it was the selected type, the next option, Pie, takes its place.
  select_crit(selects[1]);
  expect(selects.map(({ value }) => value)).toEqual(['', 'size', 'Pie']);
});

it('leads to documents by an inner tab, a window, or the widget of the portal', () => {
  const [tab, list] = [vi.fn(), vi.fn()];
  const open = vi.spyOn(window, 'open').mockReturnValue(window);
  vi.spyOn(window, 'focus').mockImplementation(() => {});
  hub.once(ClassicEvents.NLYZ_ON_EXTERNAL_ADD_INNERTAB, tab);
  // The hash is encoded on the way and decoded when the query is read, so the tab gets "#y" again.
  nlyzPopUp('mod.php?mod=nlyz&x=#y', 0, 0, 1);
  expect(tab).toHaveBeenCalledWith({ mod: 'nlyz', x: '#y', add_tab: '1', ajax: '1' });
  // Without a level a window opens, and the missing "mod.php?" is put in front.
  nlyzPopUp('mod=nlyz&x=#y');
  expect(open.mock.lastCall![0]).toBe('/mod.php?mod=nlyz&x=%23y');

  document.body.innerHTML = '<div item_id="7"><a></a></div>';
  one('a')!.addEventListener('click', (event) =>
    nlyzShowDocListInPopup(event, 'mod.php?q=why?&nid=1', 500, 650, 'R&D'),
  );
  one('a')!.click();
  // Only the part up to the first question mark is cut off; the one in the search text stays.
  expect(open.mock.lastCall![0]).toBe('/m/#popup/doc-list?url=q=why?&nid=1&highlights=R%26D');
  pageState.mode = 'front';
  ventChannel.once(Events.WIDGET_DISPLAY_DOCUMENT_LIST, list);
  one('a')!.click();
  // In the portal the concept goes along unencoded, and the widget is found from the clicked link
  // upwards.
  expect(list).toHaveBeenCalledWith({ link: 'q=why?&nid=1', query: 'R&D', widgetId: '7' });
});
