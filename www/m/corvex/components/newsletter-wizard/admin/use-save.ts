import { ref } from 'vue';
import { Consts } from '@/consts';
import { unsavedContent } from '@/corvex/helpers/give-basket';
import {
  BASKET_FREQUENCY,
  findMissingRecipients,
  forcedFrequency,
  isBasketMode,
  isBesideSchedule,
  sendingCode,
  valuesToSave,
} from '@/corvex/helpers/newsletter-modes';
import type Newsletter from '@/corvex/models/newsletter.model';
import type { SendingOptions } from '@/corvex/models/newsletter.model';
import { violationsOf, type Violation } from '@/lib/server';
import { useNewslettersAdmin } from '@/corvex/state-modules/newsletters-admin';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { Opening } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

export type SaveAction = 'save' | 'test' | 'send';

interface Page {
  /** The documents of an instant mail. */
  docList: string[];
  getFieldNames(): string[];
  validateCurrentForm(): Promise<boolean>;
  showViolations(violations: Violation[]): Promise<void>;
  /** Keeps what was entered as it is meanwhile: the page closes afterwards. */
  hold<T>(saving: Promise<T>): Promise<T>;
  onSaved(): void;
  exitEdition(): void;
}

/** Saves, tests or sends the open newsletter. After any failure the page stays, with all that was entered. */
export function useSave(page: Page) {
  const admin = useNewslettersAdmin();
  const running = ref<SaveAction>();
  // Whoever leaves while it is being sent may open another one, which the state holds from then on.
  const { basket, newsletterMode: mode } = admin;
  const newsletter = admin.newsletter!;
  const savedNewsletter = () => (newsletter.originalModel as Newsletter | undefined)!;
  const isOpen = () => admin.newsletter === newsletter;
  const isInstant = mode === Consts.NEWSLETTER_MODE_INSTANT;

  function onValidate(): void {
    const name = isInstant ? Consts.NEWSLETTER_MODE_INSTANT : newsletter.get('name');
    admin.updateModel({ data: { name } });
  }

  function getDataToSave(fieldNames: string[], opening: Opening): Record<string, unknown> {
    const isByHand = mode === Consts.NEWSLETTER_MODE_BASKET && !isBesideSchedule(newsletter);
    const frequency = isByHand ? BASKET_FREQUENCY : forcedFrequency(mode);
    const data = valuesToSave(newsletter, fieldNames);
    const changes = newsletter.isNew() ? data : opening.changesIn(data);
    return { ...changes, ...(frequency && { frequency }) };
  }

  async function onValidateSuccess(): Promise<void> {
    const saved = savedNewsletter();
    if (saved.get('basket')) saved.get('basket')!.set({ name: saved.get('name') });
    else if (isBasketMode(saved.get('frequency'), mode))
      await admin.createBasketFromNewsletter(saved, basket);
  }

  const getCustomSuccessData = (action: SaveAction): SendingOptions => ({
    mustSendmail: action !== 'save',
    testMode: action === 'test',
    besideSchedule: isBesideSchedule(newsletter),
    ...(isInstant && { sendInstantMail: true, docList: page.docList }),
  });

  async function store(action: SaveAction): Promise<void> {
    const testMode = action === 'test';
    const fieldNames = page.getFieldNames();
    const opening = new Opening(valuesToSave(admin.opened!, fieldNames));
    const data = getDataToSave(fieldNames, opening);
    if (testMode)
      Object.assign(data, unsavedContent(page.docList, basket), {
        frequency: sendingCode(newsletter),
      });
    ventChannel.trigger(Events.SHOW_LOADER);
    try {
      await admin.updateNewsletter({ data, opening, testMode });
      // A test has kept nothing that a basket could belong to.
      if (!testMode) await onValidateSuccess();
    } finally {
      ventChannel.trigger(Events.HIDE_LOADER);
    }
  }

  async function run(action: SaveAction): Promise<void> {
    onValidate();
    if (!(await page.validateCurrentForm()) || !isOpen()) return;
    const missing = action === 'send' ? findMissingRecipients(newsletter) : [];
    if (missing.length > 0) return page.showViolations(missing);
    await (action === 'test' ? store(action) : page.hold(store(action)));
    // An instant mail is kept nowhere: a sending that fails must leave it to the user, wherever he is by then.
    if (action !== 'test' && !isInstant) page.onSaved();
    const customOptions = getCustomSuccessData(action);
    newsletter.set({ customOptions });
    if (action === 'send') {
      await page.hold(savedNewsletter().set({ customOptions }).sendMail());
      page.onSaved();
      if (isOpen()) admin.setLoaded(false);
    }
    const done = { save: 'saved', test: 'test-sent', send: 'sent' }[action];
    SnackBarModule().success(t(`korvane:newsletter-wizard.admin.${done}`));
    if (action !== 'test') page.exitEdition();
  }

  async function save(action: SaveAction): Promise<void> {
    if (running.value) return;
    running.value = action;
    try {
      await run(action);
    } catch (failure) {
      // Any other failure the stores have told.
      await page.showViolations(violationsOf(failure));
    } finally {
      running.value = undefined;
    }
  }

  return { running, save };
}
