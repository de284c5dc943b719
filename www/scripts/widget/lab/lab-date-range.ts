/*
 * Draws two text fields for the ends of a period and gives each a calendar button. The fields work
 * at once, while the calendar code is loaded separately and attached when it arrives. Ids built
 * from the anchor tie labels, fields, buttons and calendars together.
 */
import { tellFailure } from '@classic/dialogs/tell-failure';
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { iconButton } from '@/ui/core/icon-button';
import { validDate } from './dates';

const loadCalendar = lazy(() => import('@classic/units/qivCalendar'));

/**
 * Each serves both as label key and as part of the ids.
 */
const ENDS = ['from', 'to'];

/** Two days, each with a date picker, in the element of an id. */
export class LabDateRange {
  constructor(readonly anchor: string) {}

  draw(): void {
    const { anchor } = this;
    const place = byId(anchor);
    if (!place) return;
    const field = (end: string) =>
      html`<label for="${anchor}_${end}">${T(end)}</label>
        <input type="text" id="${anchor}_${end}" class="form-control sformtext calendarField" />
        ${iconButton('icon-calendar', T('calendar_choose'), { id: `${anchor}_i${end}`, class: 'calendar_icon' })}`;
    showFragment(place, html`<div class="lab-bar lab-date-range">${ENDS.map(field)}</div>`);
    // An entry that validDate refuses is emptied on change: "31/04/2020" vanishes, "30/04/2020"
    // stays.
    for (const input of place.querySelectorAll('input'))
      input.addEventListener('change', () => validDate(input.value) || (input.value = ''));
    loadCalendar().then(({ Calendar }) => {
      // The element may have left the page during loading, and the calendars look for their fields
      // by id.
      if (place.isConnected)
        for (const end of ENDS) new Calendar(`${anchor}_${end}`, `${anchor}_i${end}`).build(true);
    }, tellFailure);
  }
}
