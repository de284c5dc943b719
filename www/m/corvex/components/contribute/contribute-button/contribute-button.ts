/*
 * Draws a button that opens the contribution dialog for the page or entity named in its options.
 * The dialog's code is loaded on demand by a click, and a flag turns further clicks away while
 * that runs. The options are converted to numbers and booleans just before the dialog opens.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View, type Id } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

const loadDialog = lazy(
  () => import('@/corvex/components/contribute/contribute-embedded-dialog/open-dialog'),
);

/** As the platform gives them: ids may be texts, and a setting holds when it is 1. */
interface ContributeButtonOptions {
  dashboardId?: Id | null;
  entityId?: Id | null;
  useDefaultRubrique?: number | string;
  useDefaultStatus?: number | string;
}

/**
 * "12" becomes 12, while null, an empty text and 0 become undefined, the one value that isEmbedded
 * takes for an absent id.
 */
const toNumber = (id?: Id | null) => (id ? Number.parseInt(String(id), 10) : undefined);

/** Lets a reader add a document to the page that he is on. */
export default class ContributeButtonView extends View<ContributeButtonOptions> {
  declare private isOpening?: boolean;

  className() {
    return 'contribute-button';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { 'click button': () => void this._addContribution().catch(console.error) };
  }

  template() {
    const label = t('main:contribute.embedded.tooltip');
    return html`<button zelk-btn flat no-caps icon="add-contribution" label="${label}"></button>`;
  }

  async _addContribution(): Promise<void> {
    if (this.isOpening) return;
    this.isOpening = true;
    // The flag is cleared whether the load succeeds or fails, so a failed one can be tried again
    // by another click.
    const openDialog = await this.whileAlive(loadDialog().finally(() => (this.isOpening = false)));
    const { dashboardId, entityId, useDefaultRubrique, useDefaultStatus } = this.options;
    openDialog({
      dashboardId: toNumber(dashboardId),
      entityId: toNumber(entityId),
      useDefaultRubrique: Number(useDefaultRubrique) === 1,
      useDefaultStatus: Number(useDefaultStatus) === 1,
    });
  }
}
