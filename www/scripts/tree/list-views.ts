/*
 * Lets a tree hand work to the front-end without waiting for it: a filter view comes back through
 * a callback, and a refused pin becomes an error message.
 */
import { whenStarted } from '@classic/bridges/front-end';
import { tellBridgeFailure } from '@classic/bridges/place';
import { createView } from '@classic/bridges/views';
import type QuickAccessFilterView from '@/fenwold/korvane/components/quick-access/views/quick-access-filter.view';
import type { QuickAccessFilterOptions } from '@/fenwold/korvane/components/quick-access/views/quick-access-filter.view';
import { t } from '@/lib/i18n';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

/* What a tree takes from the front-end. Most trees need none of it. */

export { whenStarted };

export type ListView = Pick<QuickAccessFilterView, 'resetItems'>;

/**
 * The `in` check also finds a method inherited from the view's class.
 */
const isListView = (view: object): view is ListView => 'resetItems' in view;

export function createListView(
  target: HTMLElement,
  regionId: string,
  viewOptions: QuickAccessFilterOptions,
  onReady: (view: ListView) => void,
): void {
  void createView({
    target,
    regionId,
    where: 'replace',
    viewPath: 'quick-access/views/quick-access-filter.view',
    viewOptions,
    // A view without `resetItems` is passed over silently, so `onReady` may never run.
    onRender: (view) => isListView(view) && onReady(view),
  });
}

/**
 * Returns at once; if the start fails, `tellBridgeFailure` gets the reason instead.
 */
export function refuseFurtherPins(): void {
  whenStarted().then(() => SnackBarModule().error(t('korvane:pin.maximum-reached')), tellBridgeFailure);
}
