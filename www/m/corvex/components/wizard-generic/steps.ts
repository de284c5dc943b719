import { Collection, type Id, type Model, type ViewClass } from '@/lib/mvc';

interface StepViewRecord {
  view: ViewClass;
  /** Given to the view over the wizard's own options; forms have their `fieldNames` here. */
  options?: { fieldNames?: readonly string[]; [option: string]: unknown };
}

interface NamedStep {
  key: string;
  /** As it is shown. */
  stepLabel: string;
}

/** A step with one view, or with several of which `getStepIndex` chooses the one to show. */
export type WizardStepRecord = NamedStep &
  (StepViewRecord | { views: readonly StepViewRecord[]; getStepIndex(): number });

export function viewOf(step: WizardStepRecord): StepViewRecord {
  return 'views' in step ? step.views[step.getStepIndex()]! : step;
}

export type StepModel = Model<{
  /** The place, from 1. */
  id: Id;
  label: string;
  current: boolean;
  /** It was left once, forwards or backwards. */
  completed: boolean;
  clickable: boolean;
}>;

export class Steps extends Collection<StepModel> {
  /** Makes another step the current one, and answers whether it is another. */
  moveTo(index: number, isLinear: boolean): boolean {
    const current = this.findWhere({ current: true });
    const target = this.at(index);
    if (!target || target === current) return false;
    current?.set({ current: false, completed: true });
    target.set({ current: true });
    if (isLinear) this.openNext();
    return true;
  }

  /** In a fixed order, the first step that is still to be done can be reached, and no later one. */
  private openNext(): void {
    const next = this.find((step) => !step.get('completed') && !step.get('current'));
    for (const step of this) {
      step.set({ clickable: step.get('completed') || step.get('current') || step === next });
    }
  }
}
