/*
 * Edits one name of an entity and can warn that another entity already has it. The check runs when
 * the editor is attached and after each pause in typing. It asks the server, remembers the title
 * found to be taken and has the form validate the field, which calls validate here to turn that
 * memory into an error.
 */
import entityStore from '@/corvex/stores/entity.store';
import { cancelableDebounce } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { registerEditor } from '@/ui/form/registry';
import type { FieldError } from '@/ui/form/schema';
import TextEditor from '@/ui/form/editors/text.editor';

interface AliasSchema {
  /** The user may give entities new names; else the name stays as it is. */
  rightAddNew?: boolean;
  /** Says at once, and while the user writes, that another entity has this title. */
  checkUnicityOnInit?: boolean;
}

const TYPING_PAUSE = 400;

/** A name of an entity. */
export default class AliasAdaptor extends TextEditor<AliasSchema> {
  declare private taken?: string;
  declare private checkSoon: ReturnType<typeof cancelableDebounce>;

  initialize() {
    super.initialize();
    const check = () => void this.checkUnicity().catch(console.warn);
    this.checkSoon = cancelableDebounce(check, TYPING_PAUSE);
    this.on('before:destroy', () => this.checkSoon.cancel());
    if (!this.schema.checkUnicityOnInit) return;
    this.on('attach', check);
    this.on('change', () => this.checkSoon());
  }

  onRender() {
    // Only an explicit false disables the editor; a schema that leaves the right out keeps it
    // writable.
    if (this.schema.rightAddNew === false) this.setDisabled(true);
  }

  validate(): FieldError | undefined {
    // Compared with the present title, so the error goes as soon as the user writes another name,
    // and a late answer about an older text does no harm.
    if (!this.taken || this.taken !== this.title()) return undefined;
    return { type: 'taken', message: t('main:entity.configuration-dialog.flash.error.duplicateEntity') };
  }

  protected accept(value: unknown): string {
    const isRecord = typeof value === 'object' && value !== null;
    // Values come as plain text or as records: { value: 'Nova' } is taken as 'Nova'.
    return super.accept(isRecord ? (value as { value: string }).value : value);
  }

  private title(): string {
    return (this.current ?? '').trim().toLowerCase();
  }

  private async checkUnicity(): Promise<void> {
    const title = this.title();
    if (title.length < 2) return;
    const path = `/entities/List?q=${encodeURIComponent(title)}`;
    const found = await entityStore.direct<{ _key: string; title: string }[]>({}, 'GET', path);
    // The list may hold partial matches and the entity itself; only an equal title, whatever its
    // case, on another key counts.
    const isTaken = found.some(
      (entity) => entity.title.toLowerCase() === title && entity._key !== String(this.model?.id),
    );
    if (!isTaken || this.isDestroyed()) return;
    this.taken = title;
    const { form, key } = this.options;
    form?.fields[key!]?.validate(form.getValue());
  }
}

registerEditor('AliasAdaptor', AliasAdaptor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AliasAdaptor: AliasSchema;
  }
}
