import '@/corvex/components/upload/avatar-uploader.editor';
import type Group from '@/corvex/models/group.model';
import type { ItemRequest } from '@/corvex/stores/store';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { Schema, Values } from '@/ui/form/schema';
import TreeItemForm, { nameField } from './tree-item-form.view';

interface GroupFormOptions {
  sectionId?: Id;
}

const SYNOPSIS_MAX_LENGTH = 100;

export default class GroupFormView extends TreeItemForm<GroupFormOptions, Group> {
  schema(): Schema {
    const tooltip = t('harrowby:admin.group-summary-tooltip');
    return {
      name: nameField,
      picture: {
        type: 'AvatarUploader',
        title: 'korvane:topic-wizard.photo',
        crop: true,
        cropType: 'image',
        cropPathProperty: 'imageCropPath',
        viewport: { width: 300, height: 200 },
        boundary: { width: 500, height: 300 },
      },
      summary: {
        type: 'TextArea',
        title: 'harrowby:admin.group-summary',
        help: t('korvane:topic-wizard.synopsis-help', { count: SYNOPSIS_MAX_LENGTH }),
        editorAttrs: { maxlength: SYNOPSIS_MAX_LENGTH, title: tooltip, placeholder: tooltip },
      },
    };
  }

  getValue(): Values;
  getValue(name: string): unknown;
  getValue(name?: string): unknown {
    if (name !== undefined) return super.getValue(name);
    const { sectionId: section } = this.options;
    return { ...super.getValue(), ...(section && { section }) };
  }

  protected save(request: ItemRequest<Group>) {
    return mainChannel.request(this.model.isNew() ? 'store:group:create' : 'store:group:update', request);
  }
}
