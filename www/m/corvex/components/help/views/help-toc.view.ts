/*
 * Draws a tree of help sections as nested lists. The list view makes an item for each model, and
 * an item whose model has children shows another list inside itself. A click only sends the
 * section over the vent channel. HelpView listens there and marks, opens and shows it, finding its
 * way by the ids and containers drawn here.
 */
import type Help from '@/corvex/models/help.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { CollectionView, View, type AnyView, type Collection } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

interface TocOptions {
  /** The page that the table belongs to; nested tables get it too. */
  helpView?: AnyView;
}

class HelpTocItemView extends View<TocOptions, Help> {
  className() {
    return 'help-toc-item';
  }

  regions() {
    return { children: '.help-toc-item-children' };
  }

  /**
   * The child selector keeps a click in a nested item from also running the handlers of the items
   * around it.
   */
  events() {
    return { 'click > .help-toc-item-title': 'onClickTitle' };
  }

  /**
   * The children container must directly follow the button, because HelpView reaches it as the
   * title's next sibling and opens it through `hidden`.
   */
  template() {
    const { id, name, chapterId, disabled_help: isDisabled } = this.model.attributes;
    return html`<button
        id="help_${chapterId}"
        class="help-toc-item-title listItem ${isDisabled && 'disabled_help'}"
        type="button"
      >
        ${String(id).replaceAll('-', '.')} ${name}
      </button>
      <div class="help-toc-item-children trigger_${chapterId}" hidden></div>`;
  }

  onRender() {
    const children = this.model.get('children');
    // Without children the comparison is false, which ends the nesting.
    if (children?.length > 0)
      this.showChildView('children', new HelpTocView({ ...this.options, collection: children }));
  }

  onClickTitle() {
    ventChannel.trigger(Events.DISPLAY_HELP_SECTION, this.model);
  }
}

/** The table of contents of the help. */
export default class HelpTocView extends CollectionView<TocOptions, Help, Collection<Help>> {
  static childView = HelpTocItemView;

  className() {
    return 'help-toc-list';
  }

  childViewOptions() {
    return { helpView: this.options.helpView };
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Shows a section of the help. */
    [Events.DISPLAY_HELP_SECTION](section: Help): void;
  }
}
