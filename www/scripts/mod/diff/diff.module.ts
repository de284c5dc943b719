import { createViewMDCDialog } from '@classic/bridges/views';
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import type { Fields } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { Module } from '@classic/shell/modules/module';
import { all, one } from '@classic/shell/nodes';
import { pageView } from '@classic/shell/page/page-view';
import { getFeatureRight, getModuleRight, settings } from '@classic/shell/settings';

declare global {
  interface Window {
    /** Comes with the form of a new document, and saves it. */
    createArticle?(): boolean | Promise<boolean>;
  }
}

function createEmptyDocument(): void {
  const create = async () => {
    if (!(await window.createArticle?.())) return false;
    if (settings.CURRENT_MODULE === 'diff') pageView.reload();
    return true;
  };
  showQIVDialog(
    'mod.php?mod=diff&section=validate&action=ag_new_doc',
    create,
    'diag_diff_myspace_new_empty_doc',
  );
}

function createEntity(): void {
  void createViewMDCDialog({
    title: T('diff_section_create_entity'),
    viewPath: 'corvex/components/entity/entity-configuration-dialog/entity-configuration-dialog.view',
    dialogOptions: { createAcceptCancelActions: true },
  });
}

/** Dissemination: the list of documents to validate, their creation, filters and newsletters. */
export class DiffModule extends Module {
  static readonly NAME = 'DiffModule';

  constructor() {
    super({
      key: 'diff',
      sections: {
        validate_document: { key: 'validate', text: T('diff_section_validate'), separator: true },
        diff_myspace_new_empty_doc: { text: T('diff_myspace_new_empty_doc'), onclick: createEmptyDocument },
        ...((getModuleRight('onto', 'add') || getModuleRight('onto', 'admin')) && {
          diff_section_create_entity: {
            text: T('diff_section_create_entity'),
            separator: true,
            onclick: createEntity,
          },
        }),
        ...(getFeatureRight('diff_manage_filters') && { filter: { text: T('diff_filter') } }),
        newsletters: { text: T('diff_section_newsletters'), separator: true },
        ...(getModuleRight('diff', 'admin') && { admin_documents: { text: T('diff_section_admin') } }),
      },
    });
    this.currentSection = 'main';
  }

  /** What the list shows, as every dialog about its documents is told. */
  getBaseQueryParams(): Fields {
    const fields = ['id_rubrique', 'sort', 'nb_docs'].flatMap((name) => {
      const field = one<HTMLInputElement>(`form[name="validation"] [name="${name}"]`);
      return field ? [[name, field.value] as const] : [];
    });
    return { mod: 'diff', section: 'validate', ...Object.fromEntries(fields) };
  }

  getSelectedDocsId(): string[] {
    return all('[name="f_doc[]"]:checked').map(({ id }) => id);
  }
}
