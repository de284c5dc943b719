import App from '@/app';
import { Consts } from '@/consts';
import { many, one, RelationalModel, type AnyModel, type Collection, type Id } from '@/lib/mvc';

export interface CommentAttributes {
  id: Id;
  /** What was written, mentions included; it is text, whatever it looks like. */
  content: string;
  username: string;
  user: { id: Id; name: string; avatar: string };
  /** In seconds. */
  date: number;
  /** For a reply, the comment that it answers. */
  parentId: Id | null;
  parent: Comment | null;
  replies: Collection<Comment>;
  repliesNumber: number;
}

const CHARACTERS: Record<string, string> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&quot;': '"',
  '&#x27;': "'",
  '&#x60;': '`',
};

/** The path of the comments on a document or an entity. */
export function commentsPath(document: AnyModel): string {
  const { type } = document.constructor as { type?: string };
  const entryPoint = type === Consts.TYPE_ENTITY ? 'entity' : 'capitalized-documents';
  if (type !== Consts.TYPE_ENTITY && type !== Consts.TYPE_CAPITALIZED_DOCUMENT) {
    console.error('Unknown document model type:', document);
  }
  return `/${entryPoint}/${encodeURIComponent(document.id ?? '')}/comments`;
}

/** A comment on a document or an entity, or a reply to one. */
export default class Comment extends RelationalModel<CommentAttributes> {
  static type = Consts.TYPE_COMMENT;

  static relations() {
    return {
      replies: many('Comment', { reverse: 'parent', json: false }),
      parent: one('Comment', { reverse: 'replies', json: false }),
    };
  }

  static computed() {
    return {
      content: {
        // The server keeps it with its special characters written out.
        get: (_comment: Comment, stored?: string) =>
          stored?.replace(/&(amp|lt|gt|quot|#x27|#x60);/g, (entity) => CHARACTERS[entity]!),
        transient: true,
      },
    };
  }

  path(): string {
    const list = this.listPath();
    return list && !this.isNew() ? `${list}/${encodeURIComponent(this.id!)}` : list;
  }

  /** A comment is found below what it is about. */
  private listPath(): string {
    const subject = this.getSubject();
    return subject ? commentsPath(subject) : '';
  }

  /** What it is about: its list knows, or that of the comment it answers. */
  getSubject(): AnyModel | undefined {
    const { document } =
      (this.collection as { options?: { document?: AnyModel } } | undefined)?.options ?? {};
    return document ?? this.get('parent')?.getSubject();
  }
}

App.setModels({ Comment });
