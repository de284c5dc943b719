import App from '@/app';
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import { many, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { runWithDialogs } from './commands';
import Group from './group.model';

export interface SectionAttributes {
  id: Id;
  name: string;
  /** Its place among the sections; smaller ones first. */
  orderIndex: number;
  /** How many of its published topics the user follows. */
  followedItemsNb?: number;
  groups: Collection<Group>;
}

/** A section of the portal. */
export default class Section extends RelationalModel<SectionAttributes> {
  static type = Consts.TYPE_SECTION;
  static path = '/sections';

  static relations() {
    return { groups: many(Group, { reverse: 'section', json: false }) };
  }

  /** Opens the form of the section; `successCallback` runs once it is saved. */
  onClickEdit({ successCallback }: { successCallback?(): void } = {}): void {
    runWithDialogs(({ openForm }) =>
      openForm(mainChannel.request('portal:loadSectionForm'), {
        title: t(this.isNew() ? 'harrowby:admin.section-add-title' : 'harrowby:admin.section-edit-title'),
        childViewOptions: { model: this, onSuccess: successCallback },
      }),
    );
  }

  onClickDelete(): void {
    runWithDialogs(async ({ mayDelete, whileLoading }) => {
      const [title, message] = [
        'harrowby:admin.section-delete-title',
        'harrowby:admin.section-delete-message',
      ];
      if (await mayDelete(title, message, { name: this.get('name') }))
        await whileLoading(mainChannel.request('store:section:delete', { id: this.id }));
    });
  }
}

App.setModels({ Section });
