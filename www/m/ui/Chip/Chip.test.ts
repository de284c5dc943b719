/*
 * Tests the chips created by code and those made of views by the behaviours. The first group works
 * on `Chip` and `ChipList` directly; the second uses the small views `TagView` and `TagsView`,
 * which carry `MdChip` and `MdChipList`. Presses are real DOM clicks, and the results are read
 * from the element or from recorded events.
 */
import { describe, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { Collection, CollectionView, Model, View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import Chip from './Chip.view';
import ChipList from './ChipList.view';
import MdChip from './md-chip.behavior';
import MdChipList from './md-chip-list.behavior';

describe('chips made by code', () => {
  it('show their delete icon while someone wants to know', () => {
    const dropped: unknown[] = [];
    const chip = new Chip({
      label: '<b>Energy</b>',
      tooltip: 'energy-4',
      onRequestDelete() {
        // Reads the tooltip through `this` to prove that the callback is called as a method of the
        // options.
        dropped.push((this as { tooltip: string }).tooltip);
      },
    }).render();
    const icon = () => chip.el.querySelector<HTMLElement>('.chip_deleteIcon')!;
    icon().click();
    chip.setOnRequestDelete(null);
    icon().click();
    // The second click finds no callback, so 'energy-4' stands there once. The class is back to
    // plain `chip`, and the icon's place remains but is empty.
    expect([dropped, chip.el.className, icon().childElementCount]).toEqual([['energy-4'], 'chip', 0]);
    // The tags appear as text, which shows that the label was escaped.
    expect(chip.el.querySelector('.chip_label')!.textContent).toBe('<b>Energy</b>');
  });

  it('stay in their list when it is drawn again, and leave it when they are destroyed', () => {
    const [first, second] = [new Chip({ label: 'a' }), new Chip({ label: 'b' })];
    const list = new ChipList({ children: [first] }).render();
    list.addChild(second);
    // `ChipList` ignores a second drawing; otherwise `onRender` would add the chips of its options
    // again and the one added later would be lost.
    list.render();
    expect(list.el.querySelectorAll('.chip_label')).toHaveLength(2);
    first.destroy();
    expect(list.el.children).toHaveLength(1);
  });
});

type Tag = Model<{ value: string }>;

class TagView extends View<{ readOnly?: boolean }, Tag> {
  declare matChip: MdChip;
  behaviors() {
    return { MdChip: { behaviorClass: MdChip, removable: !this.options.readOnly } };
  }
  template() {
    return html`${this.model.get('value')}`;
  }
}

class TagsView extends CollectionView<object, Tag> {
  static childView = TagView;
  behaviors() {
    return [MdChipList];
  }
}

describe('chips made of views', () => {
  it('tell a removal before the click, which its listener can spare', () => {
    const heard: string[] = [];
    const make = (readOnly: boolean) => {
      const chip = new TagView({ model: new Model({ value: 'AI' }), readOnly }).render();
      chip.on('remove', () => heard.push('remove'));
      chip.on('click', () => heard.push('click'));
      return chip;
    };
    // Drawn a second time on purpose: the behaviour must wrap the new content in exactly one
    // label.
    const chip = make(false).render();
    expect(chip.el.querySelectorAll('[md-chip-label]')).toHaveLength(1);
    const icon = chip.el.querySelector<HTMLElement>('.chip_deleteIcon')!;
    icon.click();
    // Stopping the event sets its `cancelBubble`, which `MdChip` checks before it reports the
    // click.
    chip.on('remove', (_view: View, event: Event) => event.stopPropagation());
    icon.click();
    make(true).el.click();
    // The first press gives remove and click, the second only remove, and the read-only chip only
    // click.
    expect(heard).toEqual(['remove', 'click', 'remove', 'click']);
  });

  it('are listed in a wrapper, which tells when it is empty', () => {
    const collection = new Collection<Tag>();
    class Screen extends View {
      behaviors() {
        return { AutoInstanciateUi };
      }
      regions() {
        return { tags: '.js-tags' };
      }
      template() {
        return html`<div class="js-tags"></div>`;
      }
      onRender() {
        this.showChildView('tags', new TagsView({ collection }));
      }
    }
    const screen = new Screen();
    collection.add({ value: 'AI' });
    const list = screen.render().el.querySelector('.mat-chip-list')!;
    // The `>` steps make sure that chips lie directly in the wrapper, not merely somewhere in the
    // list.
    const state = () => [
      list.classList.contains('mat-chip-list-empty'),
      list.querySelectorAll(':scope > .mat-chip-list-wrapper > .mat-chip').length,
    ];
    expect(state()).toEqual([false, 1]);
    const clicked = vi.fn();
    const chip = list.querySelector<HTMLElement>('.mat-chip')!;
    // The behaviour stores the view under this key on the chip's element, which leads from the
    // element back to the view.
    (screen.$(chip).data('ui-associated-view') as TagView).on('click', clicked);
    chip.click();
    expect(clicked).toHaveBeenCalledOnce();
    collection.reset();
    expect(state()).toEqual([true, 0]);
    collection.add([{ value: 'a' }, { value: 'b' }]);
    expect(state()).toEqual([false, 2]);
    // Two chips were added, so only the second `pop` empties the list and brings the class back.
    collection.pop();
    collection.pop();
    expect(state()).toEqual([true, 0]);
  });
});
