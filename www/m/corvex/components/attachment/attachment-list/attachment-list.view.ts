import type Attachment from '@/corvex/models/attachment.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type Collection } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import MdChipList from '@/ui/Chip/md-chip-list.behavior';
import MdChip from '@/ui/Chip/md-chip.behavior';
import AttachmentUploader from '@/corvex/components/upload/attachment-uploader.editor';
import Form from '@/ui/form/form.view';

/** One file as a chip. What the document was made from stays. */
export class AttachmentItem extends View<{ model: Attachment }, Attachment> {
  behaviors() {
    return { MdChip: { behaviorClass: MdChip, removable: !this.options.model.get('isMain') } };
  }

  template() {
    const note = t('main:attachmentList.message.mainDocument');
    return html`${this.model.get('name')}
    ${this.model.get('isMain') && html`<span class="text-muted">(${note})</span>`}`;
  }
}

class NoAttachments extends View {
  className() {
    return 'text-muted';
  }

  template() {
    return html`${t('main:attachmentList.message.noAttachments')}`;
  }
}

interface ListOptions {
  /** Leaves out the file that the document was made from. */
  excludeMainAttachment?: boolean;
}

class AttachmentChips extends CollectionView<ListOptions, unknown, Collection<Attachment>, AttachmentItem> {
  static childView = AttachmentItem;
  static emptyView = NoAttachments;

  behaviors() {
    return { MdChipList };
  }

  childViewEvents() {
    return { remove: ({ model }: AttachmentItem) => this.collection.remove(model) };
  }

  viewFilter({ model }: AttachmentItem) {
    return !(this.options.excludeMainAttachment && model.get('isMain'));
  }
}

/** The files of a document that is being made, and a way to add others. */
export default class AttachmentsListView extends View<ListOptions, unknown, Collection<Attachment>> {
  className() {
    return 'attachments-list';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { chips: '.js-chips', upload: '.js-upload' };
  }

  events() {
    return { 'click .js-add': 'openUpload' };
  }

  template() {
    const label = t('main:attachmentList.add');
    return html`<i class="icon-attach-1" aria-hidden="true"></i>
      <div class="js-chips"></div>
      ${
        this.canEdit(this.options) &&
        html`<button
            zelk-btn
            flat
            round
            size="sm"
            icon="plus"
            class="js-add"
            title="${label}"
            aria-label="${label}"
          ></button>
          <div class="js-upload"></div>`
      }`;
  }

  onRender() {
    const { collection } = this;
    const { excludeMainAttachment } = this.options;
    this.showChildView('chips', new AttachmentChips({ collection, excludeMainAttachment }));
  }

  canEdit(_options: ListOptions): boolean {
    return true;
  }

  /** Says so, and answers false, when a file hasn't arrived yet. */
  validate(): boolean {
    return !(this.getChildView('upload') as Form | undefined)?.validate();
  }

  openUpload(event: JQuery.ClickEvent): void {
    event.preventDefault();
    event.stopPropagation();
    (event.currentTarget as HTMLElement).classList.add('hidden');
    if (this.getRegion('upload').hasView()) return;
    // The next file may be chosen while the one before is on its way, or has to be sent again.
    const file = { type: AttachmentUploader, noLabel: true, multiple: true };
    const form = new Form({ schema: { file } });
    const uploader = form.getEditor('file')!;
    this.listenTo(uploader, 'upload:success', (attachment: Attachment) => this.collection.add(attachment));
    this.showChildView('upload', form);
  }
}
