/* The pieces of the consumption page. */
import { htmlLabel, T } from '@classic/shell/labels';
import { isOn, settings } from '@classic/shell/settings';
import { formatDate, formatDPU } from '@classic/widget/data-table/formatters';
import { html, type Html } from '@/lib/html';
import { sumOf, type ConsumptionData } from './consumption';

export const dayOf = (date: Date) => formatDate(date.getTime(), true);

export function buildSummarySubTitle({ plan, maxDPU, sumDPU, offPlan }: ConsumptionData): Html {
  // An empty fragment lets callers place the result without asking whether DPU are shown.
  if (!isOn(settings.showDPU)) return html``;
  const contract =
    plan === 0 ? htmlLabel('pay_as_you_go') : htmlLabel('dpu_per_month', formatDPU({ value: maxDPU }));
  return html`<div class="global-dpu-container">
    <div class="global-dpu ${offPlan && 'monitoring-warn'}">${formatDPU({ value: sumDPU })} DPU</div>
    <div class="monitoring-subtitle">${htmlLabel('your_subscribtion')}&nbsp;<b>${contract}</b></div>
  </div>`;
}

export const buildSectionTitle = (label: string) =>
  html`<header><h2 class="section-title">${label}</h2></header>`;

/**
 * The colour comes without its hash sign, which is added here, as in the bars.
 */
export const buildLegendItem = (label: string, date: string, color: string, estimation = false) =>
  html`<li>
    <i class="${estimation && 'estimation'}" style="background-color: #${color}"></i>${label}<small
      >${date}</small
    >
  </li>`;

/** The bars of single consumers share one scale; that of all of them has the plan's mark. */
export function buildProgressBar(
  data: ConsumptionData,
  consumers: ConsumptionData['consumers'],
  isSingle = consumers !== data.consumers,
): Html {
  const { doEstim, maxDPU } = data;
  // The scale of the whole bar covers both the estimate and the plan, so neither runs over the
  // edge. With a plan of 1000 and an estimate of 1250, the plan's mark stands at 80%. Whether a
  // bar is single depends on the identity of the array: a copy of all consumers would count as
  // single.
  const scale = isSingle ? data.maxEstim : Math.max(data.estimDPU, maxDPU);
  // Without any consumption or plan the scale is 0, and the division would give NaN as a width.
  const share = (value: number) => `${scale ? (100 * value) / scale : 0}%`;
  const total = sumOf(consumers.map(({ sumDPU }) => sumDPU));
  const estimate = sumOf(consumers.map(({ estimDPU }) => estimDPU));
  const hasPlan = !isSingle && data.plan === 1;
  // A figure warns only once it is above the plan; reaching it exactly is still within.
  const figure = (value: number, look: string) =>
    html`<div
      class="${look} ${hasPlan && value > maxDPU && 'monitoring-warn'}"
      style="width: ${share(value)}"
    >
      ${formatDPU({ value })}
    </div>`;
  const segment = (value: number, color: string, hint: string, look = '') =>
    html`<div
      class="bar ${look}"
      title="${hint}"
      style="width: ${share(value)}; background-color: #${color}"
    ></div>`;
  const hint = `${T('estimation_label')} ${T('on_future_date')} ${dayOf(data.toDate)}`;
  // The estimated segment covers only what is still to come: with 600 used, 800 estimated and a
  // scale of 1000, it takes 20%. The figure below it spans the whole estimate, 80%.
  return html`<div class="consumption-bar">
    ${figure(total, 'consumption-bar__total')}
    <div class="consumption-bar__track">
      <div class="bar ring" style="left: ${share(total)}"></div>
      ${consumers.map(({ sumDPU, color, name }) => segment(sumDPU, color, name))}
      ${doEstim && segment(estimate - total, data.estimColor, hint, 'estimation')}
      ${hasPlan && html`<div class="consumption-bar__limit" style="left: ${share(maxDPU)}; color: #${data.maxDPUColor}"></div>`}
    </div>
    ${doEstim && figure(estimate, 'consumption-bar__estimate')}
    ${hasPlan && html`<div class="consumption-bar__plan" style="width: ${share(maxDPU)}">${htmlLabel('your_plan')} (${formatDPU({ value: maxDPU })})</div>`}
  </div>`;
}
