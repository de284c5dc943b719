import type Attachment from '@/corvex/models/attachment.model';
import type Document from '@/corvex/models/documents/document.model';
import { Collection, type Model } from '@/lib/mvc';
import { isPhoneApp } from '@/lib/phone-bridge';

/** Something that a document can be read as: its text in a language, or one of its files. */
export interface NavigationEntry {
  contentType: 'language' | 'attachment';
  /** The language's code in lower case, or the file's id. */
  key: string;
  isOriginalLanguage?: boolean;
  /** On the original text: the document was made from a file, which is the original. */
  isMainAttachment?: boolean;
  isMain?: boolean;
  referenceObject?: Attachment;
  selected: boolean;
}

export class NavigationEntries extends Collection<Model<NavigationEntry>> {}

/** Whether files can be read in the place of the text. */
export const canShowAttachments = () => !isPhoneApp();

export function listNavigationEntries(document: Document): NavigationEntry[] {
  const [original] = document.getLanguages();
  const files = canShowAttachments()
    ? document
        .get('attachments')
        .filter((file) => !file.isBrokenFile() && !file.isTmpVideoFile() && file.shouldBeDisplayed())
    : [];
  const languages = document.getLanguages().map((language): NavigationEntry => {
    const isOriginalLanguage = language === original;
    return {
      contentType: 'language',
      key: language.toLowerCase(),
      isOriginalLanguage,
      isMainAttachment: isOriginalLanguage && files.some((file) => file.get('isMain')),
      selected: isOriginalLanguage,
    };
  });
  const attachments = files.map((file): NavigationEntry => ({
    contentType: 'attachment',
    key: String(file.id),
    isMain: file.get('isMain'),
    referenceObject: file,
    selected: false,
  }));
  return [...languages, ...attachments];
}
