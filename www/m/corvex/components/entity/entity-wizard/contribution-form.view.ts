import {
  getFormContributeSchema,
  initContributeForm,
} from '@/corvex/components/contribute-settings/contribute-settings';
import type Dashboard from '@/corvex/models/dashboard.model';
import Form, { type Schema } from '@/ui/form/form.view';

/** Whether readers can contribute to an entity, and where that goes; its area keeps these settings. */
export default class ContributionForm extends Form<object, Dashboard> {
  schema(): Schema {
    return getFormContributeSchema(this.model, this) ?? {};
  }

  onRender() {
    initContributeForm(this, this.model);
  }
}
