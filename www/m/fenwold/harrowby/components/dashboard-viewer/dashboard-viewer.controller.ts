import type Widget from '@/corvex/models/widget/widget.model';
import { MnObject } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

interface WidgetUpdate {
  model: Widget;
  onReady(): void;
  onFailure?(): void;
}

const MAX_UPDATES = 5;

/**
 * Fetches the contents of the widgets of a page, or of several that share it. The platform computes them on demand,
 * so only a few are asked for at the same time. What the page and its menus tell each other goes through it too.
 */
export default class DashboardController extends MnObject {
  declare private queue: WidgetUpdate[];
  declare private pending: number;

  preinitialize() {
    this.queue = [];
    this.pending = 0;
  }

  onDestroy() {
    this.queue = [];
  }

  /** `onFailure` spares the user the general alert: the widget itself says what happened. */
  registerWidgetForUpdate(model: Widget, onReady: () => void, onFailure?: () => void): void {
    this.queue.push({ model, onReady, onFailure });
    this.updateNext();
  }

  private updateNext(): void {
    if (this.pending >= MAX_UPDATES) return;
    const next = this.queue.shift();
    if (!next) return;
    this.pending++;
    const { model, onReady, onFailure } = next;
    const request = mainChannel.request('store:widget:getItem', {
      id: model.id!,
      computeCache: true,
      withContent: true,
      useCache: false,
      silent: true,
      context: this,
      error: (_model, _response, event) => onFailure && event.preventDefault(),
    });
    request
      .always(() => {
        this.pending--;
        this.updateNext();
      })
      .done(() => {
        model.alreadyUpdated = true;
        if (!this.isDestroyed()) onReady();
      })
      .fail(() => {
        if (!this.isDestroyed()) onFailure?.();
      });
  }
}
