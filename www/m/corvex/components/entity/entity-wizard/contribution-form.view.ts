import type Dashboard from '@/corvex/models/dashboard.model';
import Form, { type Schema } from '@/ui/form/form.view';

/** What the application knows of contributions. */
export interface ContributeHelper {
  getFormContributeSchema(dashboard: Dashboard, form: Form): Schema | undefined;
  initContributeForm(form: Form, dashboard: Dashboard): void;
}

/** Whether readers can contribute from a page, and where that goes. */
export default class ContributionForm extends Form<{ helper: ContributeHelper }, Dashboard> {
  schema(): Schema {
    return this.options.helper.getFormContributeSchema(this.model, this as unknown as Form) ?? {};
  }

  onRender() {
    this.options.helper.initContributeForm(this as unknown as Form, this.model);
  }
}
