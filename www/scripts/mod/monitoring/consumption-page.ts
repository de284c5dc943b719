/*
 * Draws the consumption page: a head with two buttons to turn the months, and below it the summary
 * of one month. The month's shift lives in the module, 0 being the current month and -1 the one
 * before. Each turn stores the shift, notes it in the place, asks the server for that month and
 * builds the cards from the answer. The bars and graphs come from the neighbouring modules, which
 * all work on the same ConsumptionData.
 */
import { addButton } from '@classic/shell/builders/button';
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { MenuAction } from '@classic/shell/builders/menu-action';
import { ask } from '@classic/shell/io/ask';
import { htmlLabel, localization, T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { noteInPlace } from '@/corvex/helpers/classic-place';
import { html } from '@/lib/html';
import { buildLegendItem, buildProgressBar, buildSectionTitle, buildSummarySubTitle, dayOf } from './bars';
import { buildConsumptionData, type ConsumptionAnswer, type ConsumptionData } from './consumption';
import { buildDailyGraphic } from './daily-graph';
import type { MonitoringModule } from './monitoring.module';
import { showOtherDetails } from './other-details';

/**
 * Adds this action to the types of ask, so that its fields and its payload are checked where it is
 * called. It has no effect at run time.
 */
declare module '@classic/shell/io/ask' {
  interface Actions {
    'monitoring.getDatas': {
      fields: { current_path: string; month_shift: number };
      payload: { monitoring: ConsumptionAnswer };
    };
  }
}

const PATH = JSON.stringify({ mod: 'monitoring', section: 'consumption' });

function buildSummary(data: ConsumptionData, monthShift: number, signal: AbortSignal): HTMLElement {
  const { consumers, doEstim, estimColor, lastDay, toDate } = data;
  if (consumers.length === 0)
    return createNode(
      html`<div class="classic-card consumption__empty">
        ${buildSummarySubTitle(data)}
        <p>${htmlLabel('consumption_none')}</p>
      </div>`,
    );
  // A new array with one consumer makes buildProgressBar treat the bar as single, so that the
  // lines can be compared with one another. Only the line with the key others gets a button for
  // details.
  const line = (one: (typeof consumers)[number]) =>
    html`<div>
        ${one.name}${one.key === 'others' && html`<button type="button" class="mdc-button js-details">${htmlLabel('consumption_details')}</button>`}
      </div>
      ${buildProgressBar(data, [one])}`;
  const page = createNode(
    html`<div class="classic-cards consumption">
      <section class="classic-card classic-cards__wide">
        ${buildSummarySubTitle(data)}${buildProgressBar(data, consumers)}
        <ul class="consumption__legend">
          ${consumers.map(({ name, color }) => buildLegendItem(name, dayOf(lastDay), color))}
          ${doEstim && buildLegendItem(T('estimation_label'), dayOf(toDate), estimColor, true)}
        </ul>
      </section>
      <section class="classic-card js-graph">${buildSectionTitle(T('consumption_cumulated'))}</section>
      <section class="classic-card js-graph">${buildSectionTitle(T('consumption_daily'))}</section>
      <section class="classic-card classic-cards__wide">
        ${buildSectionTitle(T('consumption_by_consumer'))}
        <div class="consumption__consumers">${consumers.map(line)}</div>
      </section>
    </div>`,
  );
  // The order of the sections decides: the first graph card gets the cumulated graph, the second
  // the daily one.
  for (const [index, card] of page.querySelectorAll('.js-graph').entries())
    card.appendChild(document.createElement('div')).append(buildDailyGraphic(data, index === 0, signal));
  // The button is missing when no consumer has the key others. The details are asked for the month
  // drawn here.
  page.querySelector('.js-details')?.addEventListener('click', () => showOtherDetails(monthShift));
  return page;
}

function nameOfMonth(shift: number): string {
  const today = new Date();
  // Date carries months over the year, so in January a shift of -1 gives December of the year
  // before. The day defaults to 1; keeping today's 31st could skip a short month.
  const month = new Date(today.getFullYear(), today.getMonth() + shift);
  return month.toLocaleDateString(localization.lang, { month: 'long', year: 'numeric' });
}

/** Its head at once, and below it a month as soon as that has come. */
export default function drawConsumption(module: MonitoringModule): HTMLElement {
  const content = document.createElement('div');
  const month = createNode(html`<b class="consumption__month" aria-live="polite"></b>`);
  // The shift is read at the click, so quick presses add up even while a month is still loading.
  const turn = (label: string, step: number) =>
    addButton({ label, onclick: () => show(module.monthShift + step) });
  const [previous, next] = [turn(T('consumption_previous'), -1), turn(T('consumption_next'), 1)];

  /** At the end of its way, a button hands the keyboard to the other one. */
  function end(button: typeof next, other: typeof next, isEnd: boolean): void {
    // This has to come before disabling, as a disabled button can't keep the focus.
    if (isEnd && document.activeElement === button.node) other.node.focus();
    button.set('disabled', isEnd);
  }

  function show(shift: number): void {
    module.monthShift = shift;
    noteInPlace({ month: shift });
    month.textContent = nameOfMonth(shift);
    // Nothing lies after the current month, so this end is known at once. Whether there is an
    // earlier month is known only from the answer.
    end(next, previous, shift >= 0);
    void loadInto(content, async ({ signal }) => {
      const { YUIParam } = await ask(
        'monitoring.getDatas',
        { current_path: PATH, month_shift: shift },
        { signal },
      );
      const data = buildConsumptionData(YUIParam.monitoring, shift);
      // The first month is the one that begins on or before the subscription. Without a
      // subscription date there is no such end, and the button for the previous month stays
      // enabled.
      const isFirst = data.subscriptionDate !== undefined && data.fromDate <= data.subscriptionDate;
      end(previous, next, isFirst);
      return buildSummary(data, shift, signal);
    });
  }

  const head = new HeaderMenu(htmlLabel('consumption_title'));
  head.left_menu = new MenuAction('consumption');
  for (const node of [previous.node, month, next.node]) head.left_menu.add(node);
  const page = document.createElement('div');
  page.append(head.Build(), content);
  // Starts at the month that the module holds. The page is returned without waiting for the
  // answer, which fills the content later.
  show(module.monthShift);
  return page;
}
