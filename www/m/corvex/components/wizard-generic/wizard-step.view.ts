import { noHtml } from '@/lib/html';
import { View, type AnyView } from '@/lib/mvc';
import type { FormContext } from '@/ui/form/context';

/** What every step of a wizard gets, beside the wizard's own options. */
export interface WizardStepOptions {
  parentView: Pick<AnyView, 'triggerMethod'>;
  /** Its place, from 0. */
  stepId: number;
  wizard: true;
  /** The server's description of the object's form. */
  context: FormContext;
}

/** A step of any content, which accepts whatever it holds. */
export default class WizardStep<O extends object = object, M = unknown> extends View<
  O & WizardStepOptions,
  M
> {
  template(): unknown {
    return noHtml;
  }

  onSubmit(): void {
    this.options.parentView.triggerMethod('formSubmitted');
  }
}
