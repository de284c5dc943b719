import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { imgMenuChannel, type ImgMenuNotifications } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { canRecommendInInbox } from '@/corvex/components/document-viewer-generic/recommendation';

interface Entry {
  label: string;
  message: keyof ImgMenuNotifications;
  isOffered?(): boolean;
}

const ENTRIES: readonly Entry[] = [
  { label: 'diff_recommend_in_mailer', message: 'menu:recommendInMailer' },
  { label: 'diff_recommend_in_qiv', message: 'menu:recommendInQiv' },
  { label: 'diff_recommend_in_inbox', message: 'menu:recommendInInbox', isOffered: canRecommendInInbox },
];

/** The ways in which a document can be recommended. */
export default class RecommandActionsMenuView extends View<object, CapitalizedDocument> {
  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { 'click [data-entry]': 'choose' };
  }

  template() {
    return html`${ENTRIES.map(
      ({ label, isOffered }, index) =>
        isOffered?.() !== false &&
        html`<div zelk-item clickable data-entry="${index}">${t(`diff:${label}`)}</div>`,
    )}`;
  }

  choose({ currentTarget }: JQuery.ClickEvent): void {
    const { message } = ENTRIES[Number((currentTarget as HTMLElement).dataset.entry)]!;
    imgMenuChannel.trigger(message, this.model);
  }
}

declare module '@/message-channels' {
  interface ImgMenuNotifications {
    'menu:recommendInMailer'(document: CapitalizedDocument): void;
    'menu:recommendInQiv'(document: CapitalizedDocument): void;
    'menu:recommendInInbox'(document: CapitalizedDocument): void;
  }
}
