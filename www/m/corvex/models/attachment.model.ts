import App from '@/app';
import { Consts } from '@/consts';
import * as files from '@/lib/helpers/helpers-files';
import { many, one, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import { getDynamicUrl, getVelquorUrl } from '@/lib/helpers-urls';
import type CapitalizedDocument from './documents/capitalized-document.model';
import type IndexedDocument from './documents/indexed-document.model';

export interface AttachmentAttributes {
  /** Holds a place for what a contribution will bring. */
  simulation?: boolean;
  id: Id;
  /** The name that a person gave it, else that of the file. */
  name: string;
  /** The given name alone; a video without one has a title made from its file's name. */
  title: string;
  fileName: string;
  mimeType?: string;
  /** In bytes. */
  size?: number;
  /** The file that the document itself was made from. */
  isMain: boolean;
  /** The file can't be read. */
  broken?: boolean;
  thumbnail: string;
  viewUrl: string;
  downloadUrl: string;
  meta?: files.AttachmentMeta | null;
  mediaType?: 'image' | 'video' | null;
  /** Where a contribution took it from. */
  origin?: string;
  /** What was made from it: the thumbnail and the speech of a video. */
  slaveAttachments: Collection<Attachment>;
  /** The document that it is joined to. */
  article: CapitalizedDocument | null;
  indexedArticle: IndexedDocument | null;
}

export interface AttachmentOptions {
  /** The document that a deletion takes it from. */
  docId: Id;
}

const link = {
  get: (_file: Attachment, stored?: string) => stored && getDynamicUrl(stored),
  transient: true,
};

export default class Attachment extends RelationalModel<AttachmentAttributes, AttachmentOptions> {
  static type = Consts.TYPE_ATTACHMENT;
  static path = '/attachments';

  static relations() {
    return {
      slaveAttachments: many('Attachment'),
      article: one('CapitalizedDocument', { json: false }),
      indexedArticle: one('IndexedDocument', { json: false }),
    };
  }

  static computed() {
    return {
      viewUrl: link,
      downloadUrl: link,
      title: {
        get(file: Attachment) {
          const { name, fileName } = file.attributes;
          return name || (file.isVideoFile() ? files.getVideoTitleFromFileName(fileName) : '');
        },
      },
      name: { get: (file: Attachment, stored?: string) => stored || file.get('fileName') },
      thumbnail: {
        get: (file: Attachment, stored?: string) => link.get(file, stored) || file.getDefaultThumbnail(),
        transient: true,
      },
    };
  }

  defaults() {
    return { ...super.defaults(), isMain: false };
  }

  query() {
    return { docId: this.options.docId };
  }

  /** Whoever may edit the document may take its files away. */
  canDelete(): boolean {
    return (this.get('article') ?? this.get('indexedArticle'))?.hasEditRights() ?? false;
  }

  isVideoFile(): boolean {
    return files.isVideoFile(this);
  }

  isImageFile(): boolean {
    return files.isImageFile(this);
  }

  isBrokenFile(): boolean {
    return files.isBrokenFile(this);
  }

  /** Whether the platform still works on the video. */
  isTmpVideoFile(): boolean {
    return files.isTmpVideoFile(this);
  }

  isVideoThumbnailFile(): boolean {
    return files.isVideoThumbnailFile(this);
  }

  isVideoInfoFile(): boolean {
    return files.isVideoInfoFile(this);
  }

  shouldBeDisplayed(): boolean {
    return files.shouldDisplayJoinedFile(this);
  }

  getVideoThumbnailUrl(): string | false {
    return files.getVideoThumbnailUrl(this);
  }

  getDefaultThumbnail(): string {
    return getVelquorUrl('corvex/assets/img/default-video-thumbnail.png');
  }

  getVideoOverlayImage(): string {
    return getVelquorUrl('corvex/assets/img/play-video-icon.svg');
  }

  /** The job that works on the video. */
  getVideoProgressJobName(): string | false {
    return files.getJobNameFromVTmpFile(this);
  }

  getFileType(): string | false {
    return files.getFileTypeFromAttachment(this);
  }

  getFileIcon(): string | false {
    return files.getFileIconFromAttachment(this);
  }

  getInfoFileErrorMessage(): string | false {
    return files.getInfoFileErrorMessage(this);
  }

  getSpeechToTextAttachments(): files.AttachmentFile[] {
    return files.getSpeechToTextAttachments(this);
  }
}

App.setModels({ Attachment });
