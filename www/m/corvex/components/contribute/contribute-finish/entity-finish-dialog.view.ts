/*
 * Gives the finish dialog its wording and next steps for an entity just created: one step opens
 * the portal at that entity, such as #entities/12 for id 12, the other without a route.
 */
import type Entity from '@/corvex/models/entity.model';
import FinishDialogView, { toPortal } from './finish-dialog.view';

export default class EntityFinishDialogView extends FinishDialogView<Entity> {
  protected texts() {
    return {
      title: 'main:contribute.entity.title.finishDialog',
      sent: 'main:contribute.entity.contributionSent',
      hint: 'main:contribute.entity.message.finishDialogHint',
      again: 'main:contribute.entity.action.makeContribution',
    };
  }

  protected steps() {
    return [
      toPortal('main:contribute.entity.action.editContrib', `#entities/${this.model.id}`),
      toPortal('main:contribute.entity.action.backToHarrowby'),
    ];
  }
}
