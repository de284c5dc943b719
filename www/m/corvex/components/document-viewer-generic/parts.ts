import type { Component } from 'vue';
import { hasModule, loadModule } from '@/lib/modules';
import type { AnyView, View, ViewClass } from '@/lib/mvc';
import type { ComponentHandle } from '@/lib/vue';

/** What other features add to a document. Each shows as soon as its module exists. */
export const PARTS = {
  activity: 'corvex/components/activity/CapitalizedDocumentsActivityPopup',
  advancedRecommendation:
    'corvex/components/document-viewer-generic/views/advanced-recommendation-dialog.view',
  attachmentList: 'corvex/components/document-viewer-generic/views/attachment-list.view',
  attachmentReader: 'corvex/components/attachment/attachment-reader/attachment-reader.view',
  addSynthesis: 'corvex/components/document-viewer-generic/views/add-synthesis.view',
  basketMenu: 'corvex/components/basket/MenuBasketList',
  comments: 'corvex/components/comments/views/comments.view',
  duplicateSummary: 'corvex/components/document-viewer-generic/DuplicateSummary',
  entities: 'corvex/components/entity/entity-chip/entity-chip-set.view',
  exportOffice: 'corvex/components/metasearch/dialog-forms/ExportOfficeOptionsDialog',
  exportPdf: 'corvex/components/metasearch/dialog-forms/ExportPdfOptionsDialog',
  imageActions: 'corvex/components/image-actions/image-actions.view',
  inboxRecommendation: 'corvex/components/document-viewer-generic/views/inbox-recommendation-dialog.view',
  mediaList: 'corvex/components/document-viewer-generic/views/media-list.view',
  sections: 'corvex/components/rubrique/rubrique-chip/DocumentRubriqueChips',
  share: 'corvex/components/document-viewer-generic/views/social-network-share.view',
  sharepointTree: 'corvex/components/treeview/views/treeviewSharepoint.view',
  sourceReport: 'corvex/helpers/sources-report-helper',
  synthesis: 'corvex/components/synthesis/views/synthesis.view',
  tags: 'corvex/components/autocomplete-list/views/document-tag/document-tag-factory.view',
} as const;

export type Part = keyof typeof PARTS;

export const hasPart = (part: Part): boolean => hasModule(PARTS[part]);

export const loadPart = <T = Component>(part: Part): Promise<T> => loadModule<T>(PARTS[part]);

/** Shows a part in a region, if there is such a part and its host is still there when it is loaded. */
export async function showPart<V extends AnyView = AnyView>(
  host: Pick<View, 'isDestroyed' | 'showChildView'>,
  region: string,
  part: Part,
  options: object,
): Promise<V | undefined> {
  if (!hasPart(part)) return undefined;
  const PartView = await loadPart<ViewClass>(part);
  if (host.isDestroyed()) return undefined;
  const view = new PartView(options) as V;
  host.showChildView(region, view);
  return view;
}

/** A component of another feature on the page, with what it offers to its host. */
export interface MountedPart<T> {
  instance: T;
  update: ComponentHandle['update'];
}

/** Mounts a part that is a component, and destroys it with its host's content. */
export async function mountPart<T = unknown>(
  host: AnyView,
  element: Element | null,
  part: Part,
  props: Record<string, unknown> = {},
): Promise<MountedPart<T> | undefined> {
  if (!element || !hasPart(part)) return undefined;
  // A page without components does without their framework.
  const [component, { h }, { createComponent }] = await Promise.all([
    loadPart(part),
    import('vue'),
    import('@/lib/vue'),
  ]);
  if (host.isDestroyed() || !element.isConnected) return undefined;
  let instance: T | undefined;
  const ref = (exposed: unknown) => {
    instance = exposed as T;
  };
  const handle = createComponent((given: object) => h(component, { ...given, ref }), props);
  handle.mount(element);
  host.once('before:render before:destroy', () => handle.destroy());
  return { instance: instance!, update: handle.update };
}
