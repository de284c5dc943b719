/*
 * Runs two of the functions that the server's pages of my space call, on markup that imitates
 * those pages. The first test opens a real dialog, because the function looks for the dialog
 * around an element; the second needs just the page's body.
 */
import { expect, it, vi } from 'vitest';
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { all, one } from '@classic/shell/nodes';
import { onSelectAllClicked, updateDialogOnTalkConfiguration } from './statics';

it('offers to sort a discussion by its comments only while it shows them', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const html = `<input type="checkbox" id="showExternalComment"><select name="_CF_default_sort">
    <option>search_weight<option>mComment<option selected>mRecent</select>`;
  const dialog = createQIVDialog('', null, 'talk', { content: { html } });
  dialog.initAndShow();
  // Applies the rule again, then reads the chosen sort and the number of options put out of reach.
  const state = () => {
    updateDialogOnTalkConfiguration('talk');
    return [one<HTMLSelectElement>('select')!.value, all('option[disabled][hidden]').length];
  };
  // The box starts unticked with mRecent chosen, so the sort falls back and both comment sorts are
  // disabled.
  expect(state()).toEqual(['search_weight', 2]);
  one('#showExternalComment')!.click();
  // Ticking the box frees the two options but doesn't bring the earlier choice back.
  expect(state()).toEqual(['search_weight', 0]);
  dialog.destroy();
});

it('ticks all rows of the table of spaces, and nothing else', () => {
  document.body.innerHTML = `<input type="checkbox"><div class="httable">
    <input type="checkbox" name="select_all_spaces" checked><input type="checkbox"></div>`;
  onSelectAllClicked();
  // The first box stands outside the table and keeps its state.
  expect(all<HTMLInputElement>('input').map(({ checked }) => checked)).toEqual([false, true, true]);
});
