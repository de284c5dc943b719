import { newsletterWizardChannel } from '@/message-channels';

let compact = false;

/** One choice for all cards, as long as the page lives. */
export const isCompact = (): boolean => compact;

// Registered before any card listens, so that each finds the new mode.
newsletterWizardChannel.on('articleList:switchToCompactView', () => (compact = true));
newsletterWizardChannel.on('articleList:switchToListView', () => (compact = false));

declare module '@/message-channels' {
  interface NewsletterWizardNotifications {
    'articleList:switchToCompactView'(): void;
    'articleList:switchToListView'(): void;
  }
}
