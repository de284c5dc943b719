/*
 * Documents the wizard with its options, its events and an example that can be tried out. The
 * example needs no server: its context is written out here, and its end shows the data instead of
 * saving them.
 */
import type { WidgetDoc } from '@/ui/core/widget-doc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import WizardFormView from './wizard-form.view';
import GenericWizardView from './wizard.view';

export default {
  name: 'Wizard',
  set: 'Shared views',
  text: 'Edits a copy of an object in steps, and saves it at the end. Nothing is saved while a step holds a wrong value.',
  examples: [
    {
      title: 'Two forms',
      view: () => {
        // The base class is abstract, so even the smallest wizard needs a subclass that answers
        // its steps.
        class LetterWizard extends GenericWizardView {
          initSteps() {
            return [
              { key: 'name', stepLabel: 'Name', view: WizardFormView, options: { fieldNames: ['name'] } },
              { key: 'text', stepLabel: 'Text', view: WizardFormView, options: { fieldNames: ['summary'] } },
            ];
          }

          /**
           * Without a `storeName` the wizard's `validate` ends after this call. `getFieldNames`
           * joins the fields of both steps, here "name" and "summary".
           */
          onPostValidate() {
            SnackBarModule().success(JSON.stringify(this.getDataToSave(this.getFieldNames())));
          }
        }
        // Its keys are the names that the steps list in `fieldNames`.
        const context = {
          name: { type: 'Text', title: 'Name', required: true },
          summary: { type: 'TextArea', title: 'Summary' },
        };
        // No model is given, so the working copy starts out empty.
        return new LetterWizard({ context });
      },
    },
  ],
  options: [
    { name: 'model, context', text: 'The object, and the server’s description of its form.' },
    { name: 'storeName', text: 'The kind of the store that saves; without one, `onPostValidate` does.' },
    {
      name: 'linearStepper, startFrom',
      text: 'With false every step can be reached; the key of the first one.',
    },
  ],
  events: [{ name: 'VIEW_SUCCESS, VIEW_CANCEL', text: 'Saved, with the working copy; given up.' }],
} satisfies WidgetDoc;
