import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import type { WidgetId, WidgetRecord } from './protocol';
import { qivSpaceWidget } from './space-widget';

const clearing = () => createNode(html`<div class="clear"></div>`);

/** A widget that is a small search: a form above two panes, which its subclass fills. */
export class qivMetaWidget extends qivSpaceWidget {
  // They belong to the latest layout.
  header: HTMLElement | null = null;
  description: HTMLElement | null = null;
  form: HTMLElement | null = null;
  leftContent: HTMLElement | null = null;
  rightContent: HTMLElement | null = null;

  constructor(id: WidgetId, record: WidgetRecord = {}) {
    super(id, Object.assign(record, { showLastDate: false }));
  }

  renderContent(): void {
    if (!this.contentNode) return;
    showFragment(
      this.contentNode,
      html`<div class="MyCustomDataInfo">
          <div class="widget_description"></div>
          <div class="widget_form"></div>
        </div>
        <div class="content">
          <div class="MyCustomDataRight"></div>
          <div class="MyCustomDataLeft" id="mydiffsrc_${this.id}"></div>
          <div class="clear"></div>
        </div>`,
    );
    const part = (name: string) => this.contentNode!.querySelector<HTMLElement>(`.${name}`);
    this.header = part('MyCustomDataInfo');
    this.description = part('widget_description');
    this.form = part('widget_form');
    this.rightContent = part('MyCustomDataRight');
    this.leftContent = part('MyCustomDataLeft');
    this.buildHeader();
    for (const block of [this.description, this.form]) block?.append(clearing());
    this.buildLeft();
    this.buildRight();
  }

  /** Fills `description` and `form`; one that isn't wanted is set to null. */
  buildHeader(): void {}

  buildLeft(): void {}

  buildRight(): void {}

  /** Reads the form into the widget, and refreshes the panes. */
  submitForm(): void {}
}
