/*
 * Offers the chart themes as radio buttons, each with a small preview of bars in the theme's
 * colours. The choice stays in the page until the dialog submits it; only then is it written to
 * the model.
 */
import {
  getCheckedTemplateName,
  getSkinBackground,
  getTemplateNames,
  isSkinDark,
} from '@/corvex/components/charts/chart-kit-theme';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import type { DialogContent } from '@/ui/Dialog/Dialog.view';

/**
 * Heights of the preview's bars in percent. The position gives the colour: the first bar, 60%
 * high, takes `--c1`, the last, 80% high, takes `--c4`.
 */
const BARS = [60, 100, 40, 80];

/** Lets the user choose the theme of a topic's charts. */
export default class GraphTemplateView extends View implements DialogContent {
  declare parentDialog?: DialogContent['parentDialog'];

  className() {
    return 'graph-template';
  }

  attributes() {
    return { role: 'radiogroup' };
  }

  template() {
    const current = getCheckedTemplateName((this.model.get('graphTemplate') as string | undefined) ?? '');
    return html`${getTemplateNames().map(
      (name) =>
        html`<label class="graph-template__theme">
          <input type="radio" name="${this.cid}" value="${name}" ${name === current && html`checked`} />
          <span
            class="graph-template__chart ${isSkinDark(name) && 'on-dark'}"
            style="background: ${getSkinBackground(name) ?? 'var(--surface)'}"
            aria-hidden="true"
          >
            ${BARS.map((height, index) => html`<i style="height: ${height}%; background: var(--c${index + 1})"></i>`)}
          </span>
          <span class="graph-template__name">${name}</span>
        </label>`,
    )}`;
  }

  /** The dialog's button takes the choice. */
  onSubmit() {
    // When no theme is checked, the model keeps its value, and the dialog closes all the same.
    const chosen = this.el.querySelector<HTMLInputElement>(':checked');
    if (chosen) this.model.set({ graphTemplate: chosen.value });
    this.parentDialog?.close();
  }
}
