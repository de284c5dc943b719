import type AddressBookGroup from '@/corvex/models/address-book-group.model';
import { t, type TextValues } from '@/lib/i18n';
import type { Collection, Opening } from '@/lib/mvc';
import type { Values } from '@/ui/form/form.view';

export const bookText = (name: string, values?: TextValues) => t(`korvane:addressBook.${name}`, values);

/** What was typed into the two tabs of the contact modal. */
export interface TabMemory {
  oneByOne?: Values;
  byBatch?: string;
}

export const holdsText = ({ oneByOne, byBatch }: TabMemory): boolean =>
  [oneByOne?.name, oneByOne?.mail, oneByOne?.comment, byBatch].some(
    (text) => typeof text === 'string' && text.trim() !== '',
  );

/** What a contact modal remembers while it is open. */
export interface ContactSession extends TabMemory {
  /** The values with which it opened. */
  opening?: Opening;
}

/** What the content of an address book's modal is opened with. */
export type ModalParams<M> = {
  model: M;
  action: 'add' | 'edit' | 'delete' | 'addByBatch';
  groups: Collection<AddressBookGroup>;
  /** The group on show. */
  group?: AddressBookGroup | null;
  /** The fields that can't be changed. */
  readonly?: { name?: boolean; mail?: boolean };
  useDontAskAgainCheckbox?: boolean;
  session?: ContactSession;
};
