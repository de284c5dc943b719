import { keepLook, takeLook } from '@classic/shell/history';
import type { UpdateOptions, WidgetId, WidgetRecord } from '@classic/space/protocol';
import { qivSpaceWidget } from '@classic/space/space-widget';

/** The latest documents, a few at a time. A button with `data-offset` in the server's list leads to others. */
export class MyRecentKMDocuments extends qivSpaceWidget {
  /** How many newer documents are passed over. */
  offset = 0;

  constructor(id: WidgetId, record: WidgetRecord = {}) {
    super(id, { ...record, showLastDate: false });
  }

  init(): Promise<void> {
    // The user may be coming back to it.
    const offset = Number(takeLook(this.lookName) ?? 0);
    if (offset) this.passOver(offset);
    return super.init();
  }

  /** Whoever asks for it anew wants to see what has come since. */
  reload(): void {
    this.passOver(0);
    super.reload();
  }

  updateDocuments(): Promise<void> {
    return this.updateWidget();
  }

  renderContent(): void {
    super.renderContent();
    for (const button of this.contentNode?.querySelectorAll<HTMLElement>('[data-offset]') ?? []) {
      button.addEventListener('click', () => void this.turnTo(Number(button.dataset.offset)));
    }
  }

  /** With new settings it begins anew. */
  updateWidget(save = false, options: UpdateOptions = {}): Promise<void> {
    if (save) this.passOver(0);
    return super.updateWidget(save, { ...(this.offset > 0 && { offset: this.offset }), ...options });
  }

  private passOver(offset: number): void {
    this.offset = offset;
    keepLook(this.lookName, offset);
  }

  private get lookName(): string {
    return `latest documents ${this.id}`;
  }

  private async turnTo(offset: number): Promise<void> {
    this.passOver(offset);
    await this.updateDocuments();
    // The button that had the focus is gone.
    if (document.activeElement === document.body) this.contentNode?.querySelector<HTMLElement>('a')?.focus();
  }
}
