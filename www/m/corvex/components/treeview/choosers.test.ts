/*
 * Mounts forms and a tree view in the page against the platform that `startPlatform` provides,
 * then works them as a user would, with clicks and input events. Rows and names arrive
 * asynchronously, so steps that need them wait with `vi.waitFor`, while the direct effect of a
 * confirmation or a removed chip is mostly expected at once. The tests share one document and add
 * their elements without removing them, so a query on the whole document can also see what an
 * earlier test left.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import './treeview-select.editor';
import '@/ui/form/editors/button-modal.editor';
import { startPlatform } from '../../../../../platform/testing';
import { html } from '@/lib/html';
import { Model, View } from '@/lib/mvc';
import Form from '@/ui/form/form.view';
import TreeView from './views/treeview.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
  document.body.innerHTML = '<main></main>';
});
afterAll(() => platform.close());

/**
 * Takes the first confirm button in the document, so no second dialog may be open.
 */
const confirm = () => document.querySelector<HTMLElement>('.dialog_confirm button')!.click();

it('sections are chosen in their tree, and whoever watches the field learns when none is left', async () => {
  class Letter extends Form {
    template() {
      return html`<div id="chips"></div>
        <div data-fieldsets></div>`;
    }
  }
  // The bare id "1" brings no name: the chip reads "Energy" only after the editor has asked the
  // store for it.
  const form = new Letter({
    schema: { rubriques: { type: 'TreeviewSelect', multiple: true, chipListContainer: '#chips' } },
    data: { rubriques: ['1'] },
  }).render();
  document.body.append(form.el);
  const watched: string[] = [];
  const input = form.el.querySelector<HTMLInputElement>('[name="rubriques"]')!;
  // Hears the choice and the two removals. Learning the name of section 1 rewrites the input too,
  // but sends no event.
  input.addEventListener('change', () => watched.push(input.value));
  const chips = () => Array.from(form.el.querySelectorAll('#chips .chip_label'), (chip) => chip.textContent);
  await vi.waitFor(() => expect(chips()).toEqual(['Energy']));

  form.el.querySelector<HTMLElement>('.js-open')!.click();
  await vi.waitFor(() => expect(document.querySelector('[data-id="2"]')).not.toBeNull());
  document.querySelector<HTMLElement>('[data-id="2"] > .tree__row')!.click();
  confirm();
  expect(form.getValue('rubriques')).toEqual([
    { id: '1', name: 'Energy' },
    { id: '2', name: 'Mobility' },
  ]);
  // Removing the first chip moves the next one into its place, so the first is Energy, then
  // Mobility.
  for (const name of ['Energy', 'Mobility']) {
    expect(chips()[0]).toBe(name);
    form.el.querySelector<HTMLElement>('.chip_deleteIcon > *, .chip_deleteIcon')!.click();
  }
  expect(watched).toEqual(['{"1":"Energy","2":"Mobility"}', '{"2":"Mobility"}', '{}']);
});

it('a section that was deleted since it was chosen goes with the next choice, as the tree can’t untick it', async () => {
  const form = new Form({
    schema: { rubriques: { type: 'TreeviewSelect', multiple: true } },
    data: { rubriques: [{ id: '4711', name: 'Tidal power' }] },
  }).render();
  document.body.append(form.el);
  form.el.querySelector<HTMLElement>('.js-open')!.click();
  await vi.waitFor(() => expect(document.querySelector('[data-id="2"]')).not.toBeNull());
  document.querySelector<HTMLElement>('[data-id="2"] > .tree__row')!.click();
  confirm();
  // Needs a wait: the editor takes over the tree's choice first, and drops 4711 only when the
  // store's answer lacks it.
  await vi.waitFor(() => expect(form.getValue('rubriques')).toEqual([{ id: '2', name: 'Mobility' }]));
});

it('a section that was found and ticked stays in sight once the search is cleared', async () => {
  const sections = new TreeView({ multiple: true }).render();
  document.body.append(sections.el);
  const search = sections.el.querySelector<HTMLInputElement>('[type="search"]')!;
  // Setting the value from a script fires no event, so the one that the view listens for is sent
  // by hand.
  const type = (text: string) => {
    search.value = text;
    search.dispatchEvent(new Event('input', { bubbles: true }));
  };
  const found = () => sections.el.querySelector<HTMLElement>('[aria-label="Grid storage"]');
  type('grid');
  await vi.waitFor(() => expect(found()).not.toBeNull());
  found()!.querySelector<HTMLElement>('.tree__row')!.click();
  type('');
  // Waits until the whole tree is back; otherwise the next check could pass on the row that the
  // search had shown.
  await vi.waitFor(() => expect(sections.el.querySelector('[aria-label="Mobility"]')).not.toBeNull());
  await vi.waitFor(() => expect(found()?.ariaChecked).toBe('true'));
});

it('a view in a dialog writes the value that it is for', async () => {
  class Choice extends View {
    template() {
      return html`<p>Look</p>`;
    }
    onSubmit() {
      this.model.set('look', 'silver');
    }
  }
  // Starts as "black", so "silver" can only come from `onSubmit`, once the dialog is confirmed.
  const model = new Model({ look: 'black' });
  const form = new Form({
    model,
    schema: { look: { type: 'ButtonModal', buttonText: 'Edit', viewModal: Choice } },
  });
  document.body.append(form.render().el);
  form.el.querySelector('button')!.click();
  await vi.waitFor(() => expect(document.querySelector('.dialog')).not.toBeNull());
  confirm();
  expect(form.getValue('look')).toBe('silver');
});
