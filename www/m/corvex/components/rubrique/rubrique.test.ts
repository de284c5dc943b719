/*
 * Checks how a section is shown: its name in a chip, its folder icon and the marked term in its
 * name. Each component is mounted in an element of its own, and its text or classes are read
 * there, after waiting for Vue to draw where something changes.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { nextTick } from 'vue';
import { useRubriques } from '@/corvex/state-modules/modules/rubriques/rubriques';
import Rubrique from '@/corvex/models/rubrique.model';
import { createComponent } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import RubriqueChip from './rubrique-chip/RubriqueChip.vue';
import RubriqueIcon from './rubrique-tree/RubriqueIcon.vue';
import RubriqueItemName from './rubrique-tree/RubriqueItemName.vue';

/**
 * Passes on the handle as well, so that a test can change the props of a mounted component with
 * `update`.
 */
function show(component: object, props: Record<string, unknown>) {
  const handle = createComponent(component, props);
  const element = document.body.appendChild(document.createElement('div'));
  handle.mount(element);
  return { element, ...handle };
}

afterEach(() => document.body.replaceChildren());

it('a section without its name looks it up, and is clicked as it was given', async () => {
  // Answers at once, within the request itself, so a tick is enough for the name to appear.
  const request = vi
    .spyOn(mainChannel, 'request')
    .mockImplementation(((_name: string, { success }: { success(section: Rubrique): void }) =>
      success(Rubrique.findOrCreate({ id: 12, name: 'Europe' }))) as never);
  const clicked = vi.fn();
  const section = { id: 12 };
  const { element, update } = show(RubriqueChip, {
    rubrique: section,
    clickable: true,
    onClickRubrique: clicked,
  });
  await nextTick();
  expect([element.textContent.trim(), request.mock.calls.length]).toEqual(['Europe', 1]);
  element.querySelector<HTMLElement>('button')!.click();
  // The click gives back the object from the props, not the section that was looked up.
  expect(clicked).toHaveBeenCalledWith(section);
  update({ rubrique: { id: 13, name: 'Markets' } });
  await nextTick();
  // Still one request: a section that brings its name isn't looked up.
  expect([element.textContent.trim(), request.mock.calls.length]).toEqual(['Markets', 1]);
  expect(useRubriques().getRubriqueNamesPath(13)).toBeUndefined();
});

it('the folder tells what the user may do', () => {
  // Being allowed to write outweighs being a ghost, and a missing section gets the plain folder.
  const icons = [{ allowWrite: true, isGhost: true }, { isGhost: true }, {}, undefined].map(
    (rubrique) => show(RubriqueIcon, { rubrique }).element.firstElementChild!.className,
  );
  expect(icons.map((name) => /icon-[\w-]+/.exec(name)?.[0])).toEqual([
    'icon-folder-edit',
    'icon-folder-lock',
    'icon-folder',
    'icon-folder',
  ]);
});

it('only the last term is marked in a name', async () => {
  const { element, update } = show(RubriqueItemName, {
    rubrique: { id: 1, name: 'Wind and sun' },
    highlight: 'wind',
  });
  const marks = () => [...element.querySelectorAll('mark')].map(({ textContent }) => textContent);
  await nextTick();
  await nextTick();
  // The term is found whatever its case, and the name keeps its own capital.
  expect(marks()).toEqual(['Wind']);
  update({ highlight: 'sun' });
  await nextTick();
  await nextTick();
  // The mark of the earlier term must be gone, not just joined by the new one.
  expect(marks()).toEqual(['sun']);
});
