/*
 * Builds a range slider with an arrow at either side and a readout of the picked time. Dragging
 * and the arrows both end in the same step, which rewrites the readout and then calls onChange
 * with whole seconds. The starting position, at the last time, is shown but not reported to
 * onChange.
 */
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';

/** As "yyyy-MM-dd HH:mm:ss", which is how Swedes write it, in the user's time zone. */
const writeTime = (seconds: number) => new Date(seconds * 1000).toLocaleString('sv-SE');

/** Picks a time, in seconds, from just before the first to the last. It is disabled when they are out of order. */
export function createTimeSlider(id: string, first: number, last: number, onChange: (time: number) => void) {
  const disabled = first > last;
  const node = createNode(
    html`<span class="time-slider-container lab-bar">
      <label class="time-slider-label" for="${id}">${T('geo_time_slider_label')}</label>
      <span class="time-slider-track">
        ${iconButton('icon-chevron-left', T('geo_time_slider_before'), { disabled })}
        <input
          type="range"
          step="any"
          id="${id}"
          class="balSlider"
          title="${T('geo_time_slider_drag')}"
          ${disabled && html`disabled`}
        />
        ${iconButton('icon-chevron-right', T('geo_time_slider_after'), { disabled })}
      </span>
      <output for="${id}"></output>
    </span>`,
  );
  // A disabled slider gets no listeners and keeps an empty readout.
  if (disabled) return node;
  const input = node.querySelector('input')!;
  // The limits are set before the value, because a range input clamps its value to the limits it
  // has at that moment.
  Object.assign(input, { min: first - 1, max: last, value: last });
  // With step "any" the input can hold fractions, so the value is rounded to a whole second.
  const read = () => Math.round(Number(input.value));
  const show = () =>
    input.setAttribute('aria-valuetext', (node.querySelector('output')!.value = writeTime(read())));
  const announce = () => {
    show();
    onChange(read());
  };
  // A tenth of the span, but at least one second: 100 to 200 gives 10, while 100 to 105 would give
  // 0 and so gives 1.
  const step = Math.max(1, Math.trunc((last - first) / 10));
  for (const [index, arrow] of node.querySelectorAll('button').entries()) {
    arrow.addEventListener('click', () => {
      // The first button goes back, the second forward. The input itself clamps a step beyond
      // either end.
      input.value = String(read() + (index === 0 ? -step : step));
      // Setting the value from code fires no input event, so the change has to be announced here.
      announce();
    });
  }
  input.addEventListener('input', announce);
  show();
  return node;
}
