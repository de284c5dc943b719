import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

/** The values of nested records under joined names, such as "is.mobile". Functions and empty values are left out. */
function flatten(record: object, prefix = ''): [name: string, value: string][] {
  return Object.entries(record).flatMap(([name, value]: [string, unknown]) => {
    if (value === null || value === undefined || typeof value === 'function') return [];
    return typeof value === 'object'
      ? flatten(value, `${prefix}${name}.`)
      : [[prefix + name, `${value as string | number | boolean}`]];
  });
}

/** What one of the kit's records holds right now, a line for each value. */
export abstract class OptionListView extends View {
  abstract getRecord(): object;

  tagName() {
    return 'code';
  }

  className() {
    return 'doc-values';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`${flatten(this.getRecord()).map(([name, value]) => html`<span><b>${name}</b> ${value}</span>`)}`;
  }
}
