/*
 * Shows one text input for each name given to setNames and merges what is typed into the record of
 * values.
 */
import { html } from '@/lib/html';
import { isRecord } from '@/lib/mvc';
import Editor from '@/ui/form/editor';

type Variables = Record<string, string>;

/** The values of a template's own variables. Those of other templates are kept. */
export default class VariablesEditor extends Editor<Variables> {
  declare private names: readonly string[];

  /**
   * The template maps over the names, so there must be a list before setNames is called.
   */
  preinitialize() {
    this.names = [];
  }

  className() {
    return 'newsletter-variables';
  }

  template() {
    return html`${this.names.map((name) => html`<label>${name}<input class="form-control" name="${name}" /></label>`)}`;
  }

  isGroup() {
    return true;
  }

  setNames(names: readonly string[]): void {
    this.names = names;
    this.render();
  }

  protected accept(value: unknown): Variables {
    return isRecord(value) ? (value as Variables) : {};
  }

  protected showValue(): void {
    for (const input of this.el.querySelectorAll('input')) input.value = this.current![input.name] ?? '';
  }

  /**
   * With the names ["a"], a current value of {a: "1", b: "2"} and "3" typed for a, the result is
   * {a: "3", b: "2"}.
   */
  protected readValue(): Variables {
    const typed = [...this.el.querySelectorAll('input')].map(({ name, value }) => [name, value] as const);
    return { ...this.current, ...Object.fromEntries(typed) };
  }
}
