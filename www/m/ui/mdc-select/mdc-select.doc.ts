/*
 * Describes the select for the widget docs, with its examples, event and methods. The examples
 * share one base class that sets the width and the accessible name, and its subclasses replace
 * only the template. Each view function makes a new instance.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import MDCSelect from './mdc-select.view';

const OPTIONS = html`<option value="7">Last week</option>
  <option value="30">Last month</option>
  <option value="365">Last year</option>
  <option value="0" disabled>All archives</option>`;

class Period extends MDCSelect {
  attributes() {
    return { style: 'max-width: 16rem', 'aria-label': 'Period' };
  }

  template(): unknown {
    return OPTIONS;
  }
}

/**
 * The empty option comes first and is therefore chosen at the start. Its empty value marks the
 * field as empty, which lets the label lie in it.
 */
class LabelledPeriod extends Period {
  template() {
    return html`<label class="mdc-floating-label">Period</label>
      <option value=""></option>
      ${OPTIONS}`;
  }
}

/**
 * Brings its own native control, which the view adopts instead of making one. Its disabled
 * attribute is what keeps the menu shut.
 */
class DisabledPeriod extends Period {
  template() {
    return html`<select class="mdc-select__native-control" disabled>
      ${OPTIONS}
    </select>`;
  }
}

export default {
  name: 'Select',
  set: 'Material',
  text: 'One choice among several that need no explanation. A screen extends it with a template of its options.',
  examples: [
    { title: 'A choice', view: () => new Period() },
    { title: 'With a label, nothing chosen yet', view: () => new LabelledPeriod() },
    { title: 'Disabled', view: () => new DisabledPeriod() },
  ],
  events: [{ name: 'change', text: 'Each new value, with { index, value } in its detail.' }],
  methods: [
    { name: 'getValue, setValue', text: 'The value of the chosen option.' },
    { name: 'getSelectedIndex, setSelectedIndex', text: 'Its place; setting it tells nobody.' },
    { name: 'setDisabled(disabled)', text: 'Disables it or enables it again.' },
  ],
} satisfies WidgetDoc;
