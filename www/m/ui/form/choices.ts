import type { Html } from '@/lib/html';
import Editor from './editor';

export type ChoiceValue = string | number | boolean | null;

interface Choice {
  value: ChoiceValue;
  label?: string;
  labelHTML?: Html;
}

type GivenChoice = string | Choice | (Omit<Choice, 'value'> & { val: ChoiceValue });

/** Choices come as texts, under either name of their value, or as labels by value. */
type GivenChoices = readonly GivenChoice[] | Record<string, string>;

type ChoiceHost = Pick<Editor, 'el' | 'getValue' | 'setValue' | 'setDisabled' | 'isDestroyed'>;

export interface ChoiceSchema {
  /** A function hands the choices over when they are there. */
  options: GivenChoices | ((callback: (choices: GivenChoices) => void, editor: ChoiceHost) => void);
}

const isList = (given: GivenChoices): given is readonly GivenChoice[] => Array.isArray(given);

function readChoices(given: GivenChoices): Choice[] {
  if (!isList(given)) return Object.entries(given).map(([value, label]) => ({ value, label }));
  return given.map((choice) => {
    if (typeof choice === 'string') return { value: choice, label: choice };
    return 'val' in choice ? { ...choice, value: choice.val } : choice;
  });
}

/** The base of editors that offer choices. */
export default class ChoiceEditor<V = ChoiceValue, S extends object = object> extends Editor<
  V,
  ChoiceSchema & S
> {
  declare protected choices: Choice[];

  initialize() {
    super.initialize();
    this.choices = [];
    const options = this.options.schema?.options ?? [];
    if (typeof options !== 'function') this.choices = readChoices(options);
    else options((choices) => this.setOptions(choices), this);
  }

  setOptions(options: GivenChoices): void {
    this.choices = readChoices(options);
    if (this.isRendered() && !this.isDestroyed()) this.render();
  }

  /** Values come back from the page as texts. */
  protected choiceOf(value: unknown): Choice | undefined {
    return this.choices.find((choice) => String(choice.value ?? '') === String((value as string) ?? ''));
  }
}
