import type { WidgetId, WidgetRecord } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';

/** The latest documents, a few at a time. A button with `data-offset` in the server's list leads to others. */
export class MyRecentKMDocuments extends qivSpaceWidget {
  /** How many newer documents are passed over. */
  offset = 0;

  constructor(id: WidgetId, record: WidgetRecord = {}) {
    super(id, { ...record, showLastDate: false });
  }

  renderContent(): void {
    super.renderContent();
    for (const button of this.contentNode?.querySelectorAll<HTMLElement>('[data-offset]') ?? []) {
      button.addEventListener('click', () => void this.turnTo(Number(button.dataset.offset)));
    }
  }

  updateDocuments(): Promise<void> {
    return this.updateWidget(false, { offset: this.offset });
  }

  private async turnTo(offset: number): Promise<void> {
    this.offset = offset;
    await this.updateDocuments();
    // The button that had the focus is gone.
    if (document.activeElement === document.body) this.contentNode?.querySelector<HTMLElement>('a')?.focus();
  }
}
