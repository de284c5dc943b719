/*
 * Builds what surrounds a tree: its title, the switch between its modes and its search box. The
 * element that `buildTitle` returns is the holder for `buildModeSwitch`, so the title comes first.
 * Choices and typed text go back to the tree through callbacks; nothing here changes the tree's
 * entries.
 */
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import type { Owner } from '@classic/shell/owner';
import { html } from '@/lib/html';
import FontIcon from '@/ui/Icon/FontIcon.view';
import ToggleButtonGroup from '@/ui/ToggleButton/ToggleButtonGroup.view';
import type { TreeMode } from './tree-controller';

const TYPING_PAUSE = 200;

/** A title and the holder of the mode switch: the page's own, or new ones at the top of the tree. */
export function buildTitle(place: HTMLElement, anchor: string, label: string): HTMLElement | null {
  // The tree's own place is searched before the page, because another view may hold the same ids.
  const find = (suffix: string) =>
    [...place.querySelectorAll<HTMLElement>('[id]')].find(({ id }) => id === anchor + suffix) ??
    byId(anchor + suffix);
  if (!find('_main_label')) {
    place.prepend(
      createNode(
        html`<div id="${anchor}_label" class="qiv-tree__header">
          <div id="${anchor}_main_label" class="qiv-tree__title"></div>
          <div id="${anchor}_toggle_quick"></div>
        </div>`,
      ),
    );
  }
  find('_main_label')!.textContent = label;
  // Null when the page brings its own label but no holder; the tree then gets no switch.
  return find('_toggle_quick');
}

export function buildModeSwitch(
  holder: HTMLElement,
  { modes, first, owner }: { modes: TreeMode[]; first: TreeMode; owner: Owner },
  onChoice: (mode: TreeMode, hasChanged: boolean) => void,
): void {
  const looks = {
    tree: { icon: 'treeview', tooltip: T('diff_tab_treeview', 'diff') },
    quick: { icon: 'pinned', tooltip: T('diff_tab_pin', 'diff') },
    list: { icon: 'reorder', tooltip: T('diff_tab_list', 'diff') },
  };
  const item = ({ icon, tooltip }: (typeof looks)[TreeMode]) => ({
    icon: new FontIcon({ iconName: icon }),
    tooltip,
  });
  const group = new ToggleButtonGroup({
    items: Object.fromEntries(modes.map((mode) => [mode, item(looks[mode])])),
    selectedItems: [first],
    size: 'xsmall',
    onStateChange({ oldState, newState }) {
      // With no mode switched on, this falls back to the tree.
      const mode = modes.find((each) => newState[each]) ?? 'tree';
      // Going from `{ tree: true }` to `{ quick: true }` gives "quick" and true. If the resulting
      // mode was already on, the second value is false, and the caller doesn't save it again.
      onChoice(mode, !oldState[mode]);
    },
  });
  holder.replaceChildren(group.render().el);
  // The group lives as long as its owner, so a rebuilt tree doesn't leave the old one behind.
  owner.onEnd(() => group.destroy());
}

/** Puts the search box first in the tree's area, and answers its input. */
export function buildSearchBox(area: HTMLElement, anchor: string, owner: Owner, filter: () => void) {
  const label = T('main_tree_filter');
  const box = createNode(
    html`<div id="${anchor}_search" class="recherche nosubmit">
      <input type="search" class="form-control" placeholder="${label}" aria-label="${label}" />
    </div>`,
  );
  const input = box.querySelector('input')!;
  let stopWaiting = () => {};
  input.addEventListener('input', () => {
    // Each input cancels the wait before it, so three quick letters run the filter once, after the
    // last. The first input has only the empty function to call.
    stopWaiting();
    stopWaiting = owner.later(TYPING_PAUSE, filter);
  });
  // The tree may stand in a form.
  input.addEventListener('keydown', (event) => event.key === 'Enter' && event.preventDefault());
  area.prepend(box);
  return input;
}
