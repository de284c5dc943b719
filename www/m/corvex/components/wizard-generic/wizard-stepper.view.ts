/*
 * Draws the steps of a wizard as numbered buttons and reports which one was pressed. It changes no
 * step itself: the press goes up as an event, and whoever owns the collection moves on. The new
 * flags then come back through the models, whose changes draw the steps again.
 */
import { html } from '@/lib/html';
import { CollectionView, View } from '@/lib/mvc';
import type { StepModel, Steps } from './steps';

class StepView extends View<object, StepModel> {
  tagName() {
    return 'li';
  }

  className() {
    return 'stepper_step';
  }

  events() {
    return { 'click button': 'onPress' };
  }

  modelEvents() {
    return { change: 'render' };
  }

  template() {
    const { model } = this;
    // A step that the user has come back to is completed and current at once; it shows its number,
    // not the check mark.
    const isDone = model.get('completed') && !model.get('current');
    return html`<button
      type="button"
      ${!model.get('clickable') && html`disabled`}
      ${model.get('current') && html`aria-current="step"`}
    >
      <span class="stepper_number">${isDone ? html`<i class="icon-check-1"></i>` : model.id}</span>
      <span class="stepper_label">${model.get('label')}</span>
    </button>`;
  }

  /**
   * The template fills just the inside of the `li`, so the classes on the element itself are set
   * after each drawing.
   */
  onRender() {
    const { classList } = this.el;
    classList.toggle('active', this.model.get('current'));
    classList.toggle('completed', this.model.get('completed'));
    classList.toggle('clickable', this.model.get('clickable'));
  }

  onPress() {
    // Ids count from 1 and steps from 0: the step with id 3 reports 2.
    if (this.model.get('clickable')) this.trigger('stepperClicked', Number(this.model.id) - 1);
  }
}

/** The steps of a wizard in a row. Triggers "stepperClicked" with the index of the step that the user chose. */
export default class WizardStepperView extends CollectionView<object, StepModel, Steps> {
  static childView = StepView;

  tagName() {
    return 'ol';
  }

  className() {
    return 'stepper stepper--horizontal';
  }

  childViewTriggers() {
    return { stepperClicked: 'stepperClicked' };
  }
}
