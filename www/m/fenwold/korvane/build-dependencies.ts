/*
 * Maps the string ids that callers use to functions that import the module behind each, and hands
 * the whole table to the module registry as soon as it is evaluated. An id is a fixed name, not a
 * path that gets resolved: it omits the .vue extension, and it may differ from where the code
 * lives. The id ending in 'entity-viewer/entity-graph.view', for example, imports
 * entity-graph-viewer.view, and two ids lead to the same advanced-recommendation-dialog.view. The
 * import paths are written out as literals, which lets the bundler find each module and split it
 * off.
 */
import { lazy } from '@/lib/lazy';
import { registerModules } from '@/lib/modules';

/** What classic pages may ask the bridges for by name. Each module loads when it is asked for. */
export const catalogue = {
  qiv_loader: lazy(() => import('@/lib/qiv_loader')),

  // The main application's own
  'fenwold/korvane/components/breadcrumb/views/breadcrumb.view': lazy(
    () => import('./components/breadcrumb/views/breadcrumb.view'),
  ),
  'fenwold/korvane/components/comments/views/comments.view': lazy(
    () => import('./components/comments/views/comments.view'),
  ),
  'fenwold/korvane/components/comments/views/search-results.view': lazy(
    () => import('./components/comments/views/search-results.view'),
  ),
  'fenwold/korvane/components/dialog/views/dialog.view': lazy(
    () => import('./components/dialog/views/dialog.view'),
  ),
  'fenwold/korvane/components/entities/views/entities.view': lazy(
    () => import('./components/entities/views/entities.view'),
  ),
  'fenwold/korvane/components/help/views/help.view': lazy(() => import('./components/help/views/help.view')),
  'fenwold/korvane/components/quick-access/views/quick-access-filter.view': lazy(
    () => import('./components/quick-access/views/quick-access-filter.view'),
  ),
  'fenwold/korvane/components/quick-access/views/quick-access-item.view': lazy(
    () => import('./components/quick-access/views/quick-access-item.view'),
  ),
  'fenwold/korvane/components/component-container/ComponentContainer': lazy(
    () => import('./components/component-container/ComponentContainer.vue'),
  ),
  'fenwold/korvane/components/document-viewer/views/advanced-recommendation-dialog.view': lazy(
    () => import('@/corvex/components/document-viewer-generic/views/advanced-recommendation-dialog.view'),
  ),

  // The validation desk
  'fenwold/korvane/components/diff-controller/diff.controller': lazy(
    () => import('./components/diff-controller/diff.controller'),
  ),
  'fenwold/korvane/components/diff-controller/diff.advanced-search': lazy(
    () => import('./components/diff-controller/diff.advanced-search'),
  ),
  'fenwold/korvane/components/diff-controller/diff.pagination': lazy(
    () => import('./components/diff-controller/diff.pagination'),
  ),
  'fenwold/korvane/components/diff-controller/diff.query': lazy(
    () => import('./components/diff-controller/diff.query'),
  ),
  'fenwold/korvane/components/diff-controller/diff.status': lazy(
    () => import('./components/diff-controller/diff.status'),
  ),
  'fenwold/korvane/components/diff-chips-selector/diff-chips-selector.view': lazy(
    () => import('./components/diff-chips-selector/diff-chips-selector.view'),
  ),
  'fenwold/korvane/components/tree-selector/views/tree-selector.view': lazy(
    () => import('./components/tree-selector/views/tree-selector.view'),
  ),
  'fenwold/harrowby/components/document-list/side-popup': lazy(
    () => import('@/fenwold/harrowby/components/document-list/side-popup'),
  ),
  'corvex/components/rubrique/multiple-rubrique-affectation/MultipleRubriqueAffectation': lazy(
    () =>
      import('@/corvex/components/rubrique/multiple-rubrique-affectation/MultipleRubriqueAffectation.vue'),
  ),
  'corvex/components/relevance/relevance-average-inline/relevance-average-inline-indexed.view': lazy(
    () =>
      import('@/corvex/components/relevance/relevance-average-inline/relevance-average-inline-indexed.view'),
  ),

  // The classic document view
  'fenwold/korvane/components/document-viewer/views/document-viewer.view': lazy(
    () => import('./components/document-viewer/views/document-viewer.view'),
  ),
  'fenwold/korvane/components/document-viewer/views/document-viewer-toolbar.view': lazy(
    () => import('./components/document-viewer/views/document-viewer-toolbar.view'),
  ),
  'fenwold/korvane/components/document-viewer/views/i18n-choose-dialog.view': lazy(
    () => import('./components/document-viewer/views/i18n-choose-dialog.view'),
  ),
  'fenwold/korvane/components/document-viewer/views/recommend-button.view': lazy(
    () => import('./components/document-viewer/views/recommend-button.view'),
  ),
  'fenwold/korvane/components/document-viewer/views/media-list.view': lazy(
    () => import('./components/document-viewer/views/media-list.view'),
  ),
  'fenwold/korvane/components/document-viewer/views/attachment-list.view': lazy(
    () => import('./components/document-viewer/views/attachment-list.view'),
  ),
  'fenwold/korvane/components/i18n-toggle-button/views/i18n-toggle-button.view': lazy(
    () => import('./components/i18n-toggle-button/views/i18n-toggle-button.view'),
  ),
  'fenwold/korvane/components/document-viewer/views/inbox-recommendation-dialog.view': lazy(
    () => import('@/corvex/components/document-viewer-generic/views/inbox-recommendation-dialog.view'),
  ),
  'corvex/components/synthesis/views/synthesis.view': lazy(
    () => import('@/corvex/components/synthesis/views/synthesis.view'),
  ),
  'corvex/components/autocomplete-list/views/document-tag/document-hashtag-list.view': lazy(
    () => import('@/corvex/components/autocomplete-list/views/document-tag/document-hashtag-list.view'),
  ),

  // The rich editor's buttons
  'fenwold/korvane/components/rich-text/views/save-cancel.view': lazy(
    () => import('./components/rich-text/views/save-cancel.view'),
  ),
  'fenwold/korvane/components/editor-buttons/views/save-cancel.view': lazy(
    () => import('./components/editor-buttons/views/save-cancel.view'),
  ),
  'fenwold/korvane/components/editor-buttons/views/clean-reset.view': lazy(
    () => import('./components/editor-buttons/views/clean-reset.view'),
  ),
  'fenwold/korvane/components/editor-buttons/views/toolbar-toggle.view': lazy(
    () => import('./components/editor-buttons/views/toolbar-toggle.view'),
  ),

  // Sources
  'fenwold/korvane/components/source/source-list/source-list.view': lazy(
    () => import('./components/source/source-list/source-list.view'),
  ),
  'fenwold/korvane/components/source/source-list/source-list-grid.view': lazy(
    () => import('./components/source/source-list/source-list-grid.view'),
  ),
  'fenwold/korvane/components/source/source-list/hashtag-dialog.view': lazy(
    () => import('./components/source/source-list/hashtag-dialog.view'),
  ),
  'fenwold/korvane/components/source/source-store-iframe/source-store.view': lazy(
    () => import('./components/source/source-store-iframe/source-store.view'),
  ),
  'fenwold/korvane/components/source/source-tree-filters/source-tree-filters.view': lazy(
    () => import('./components/source/source-tree-filters/source-tree-filters.view'),
  ),
  'fenwold/korvane/components/source/source-edit-form/source-edit-form.view': lazy(
    () => import('./components/source/source-edit-form/source-edit-form.view'),
  ),

  // Newsletters and baskets
  'fenwold/korvane/components/basket/views/basket.view': lazy(
    () => import('./components/basket/views/basket.view'),
  ),
  'fenwold/korvane/components/basket/views/basket-filter.view': lazy(
    () => import('./components/basket/views/basket-filter.view'),
  ),
  'fenwold/korvane/components/basket/views/basket-content.view': lazy(
    () => import('./components/basket/views/basket-content.view'),
  ),
  'fenwold/korvane/components/newsletter-activation-switch/views/newsletter-activation-switch.view': lazy(
    () => import('./components/newsletter-activation-switch/views/newsletter-activation-switch.view'),
  ),
  'fenwold/korvane/components/newsletter-admin-actions/newsletter-admin-actions.view': lazy(
    () => import('./components/newsletter-admin-actions/newsletter-admin-actions.view'),
  ),
  'fenwold/korvane/components/newsletter-stats/views/newsletter-stats.view': lazy(
    () => import('./components/newsletter-stats/views/newsletter-stats.view'),
  ),
  'fenwold/korvane/components/newsletter-admin-actions/DuplicateForm': lazy(
    () => import('./components/newsletter-admin-actions/DuplicateForm.vue'),
  ),
  'fenwold/korvane/components/basket/MenuBasketList': lazy(
    () => import('@/corvex/components/basket/MenuBasketList.vue'),
  ),

  // Address book and hashtags
  'fenwold/korvane/components/address-book/views/address-book.view': lazy(
    () => import('./components/address-book/views/address-book.view'),
  ),
  'fenwold/korvane/components/hashtags/views/admin-hashtags.view': lazy(
    () => import('./components/hashtags/views/admin-hashtags.view'),
  ),
  'corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view': lazy(
    () => import('@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view'),
  ),
  'fenwold/korvane/components/hashtags/views/hashtag-list.view': lazy(
    () => import('./components/hashtags/views/hashtag-list.view'),
  ),
  'fenwold/korvane/components/hashtags/views/hashtag-multiselect.view': lazy(
    () => import('./components/hashtags/views/hashtag-multiselect.view'),
  ),

  // Rules
  'fenwold/korvane/components/rules/views/rules.view': lazy(
    () => import('./components/rules/views/rules.view'),
  ),
  'fenwold/korvane/components/auto-hashtags/auto-hashtags-list.view': lazy(
    () => import('./components/auto-hashtags/auto-hashtags-list.view'),
  ),

  // Analyses and knowledge bases
  'corvex/components/mod-nlyz/conceptSelection.view': lazy(
    () => import('@/corvex/components/mod-nlyz/conceptSelection.view'),
  ),

  // The portal's
  'fenwold/harrowby/components/main-layout/views/inner-layout.view': lazy(
    () => import('@/fenwold/harrowby/components/main-layout/views/inner-layout.view'),
  ),
  'fenwold/harrowby/components/iframe/views/iframe-navbar.view': lazy(
    () => import('@/fenwold/harrowby/components/iframe/views/iframe-navbar.view'),
  ),
  'fenwold/harrowby/components/explorer/sidebar/dashboard-sidebar.view': lazy(
    () => import('@/fenwold/harrowby/components/explorer/sidebar/dashboard-sidebar.view'),
  ),

  // Shared views
  'corvex/components/newsletter-wizard/NewsletterAdmin': lazy(
    () => import('@/corvex/components/newsletter-wizard/NewsletterAdmin.vue'),
  ),
  'corvex/components/app-icon-list/app-icon-list.view': lazy(
    () => import('@/corvex/components/app-icon-list/app-icon-list.view'),
  ),
  'corvex/components/archive/views/archive.view': lazy(
    () => import('@/corvex/components/archive/views/archive.view'),
  ),
  'corvex/components/breadcrumb/editmode-switch.view': lazy(
    () => import('@/corvex/components/breadcrumb/editmode-switch.view'),
  ),
  'corvex/components/breadcrumb/navlinks.view': lazy(
    () => import('@/corvex/components/breadcrumb/navlinks.view'),
  ),
  'corvex/components/entity/entity-admin/entity-admin-page.view': lazy(
    () => import('@/corvex/components/entity/entity-admin/entity-admin-page.view'),
  ),
  'corvex/components/document-highlighter/document-highlighter.controller': lazy(
    () => import('@/corvex/components/document-highlighter/document-highlighter.controller'),
  ),
  'corvex/components/document-viewer-generic/views/add-synthesis.view': lazy(
    () => import('@/corvex/components/document-viewer-generic/views/add-synthesis.view'),
  ),
  'corvex/components/document-viewer-generic/views/advanced-recommendation-dialog.view': lazy(
    () => import('@/corvex/components/document-viewer-generic/views/advanced-recommendation-dialog.view'),
  ),
  'corvex/components/entity/entity-configuration-dialog/entity-configuration-dialog.view': lazy(
    () => import('@/corvex/components/entity/entity-configuration-dialog/entity-configuration-dialog.view'),
  ),
  'corvex/components/entity/entity-viewer/entity-viewer.view': lazy(
    () => import('@/corvex/components/entity/entity-viewer/entity-viewer.view'),
  ),
  'corvex/components/exif-data-viewer/exif-data-viewer.view': lazy(
    () => import('@/corvex/components/exif-data-viewer/exif-data-viewer.view'),
  ),
  'corvex/components/fake-level/fake-level-selector/fake-level-selector.view': lazy(
    () => import('@/corvex/components/fake-level/fake-level-selector/fake-level-selector.view'),
  ),
  'corvex/components/grid-generic/cells/action-cell.view': lazy(
    () => import('@/corvex/components/grid-generic/cells/action-cell.view'),
  ),
  'corvex/components/image-actions/image-actions.view': lazy(
    () => import('@/corvex/components/image-actions/image-actions.view'),
  ),
  'corvex/components/loader/views/loader.view': lazy(
    () => import('@/corvex/components/loader/views/loader.view'),
  ),
  'corvex/components/mod-space/views/customize.view': lazy(
    () => import('@/corvex/components/mod-space/views/customize.view'),
  ),
  'corvex/components/mod-space/views/navbar.view': lazy(
    () => import('@/corvex/components/mod-space/views/navbar.view'),
  ),
  'corvex/components/relevance/relevance-average-inline/relevance-average-inline.view': lazy(
    () => import('@/corvex/components/relevance/relevance-average-inline/relevance-average-inline.view'),
  ),
  'corvex/components/treeview/views/treeviewSharepoint.view': lazy(
    () => import('@/corvex/components/treeview/views/treeviewSharepoint.view'),
  ),
  'corvex/components/user-preferences/profile/user-profile.view': lazy(
    () => import('@/corvex/components/user-preferences/profile/user-profile.view'),
  ),
  'corvex/components/user-preferences/user-preferences.view': lazy(
    () => import('@/corvex/components/user-preferences/user-preferences.view'),
  ),
  'corvex/components/entity/entity-viewer/entity-graph.view': lazy(
    () => import('@/corvex/components/entity/entity-viewer/entity-graph-viewer.view'),
  ),

  // Shared components
  'corvex/components/roi-source/RoiSource': lazy(
    () => import('@/corvex/components/roi-source/RoiSource.vue'),
  ),
  'corvex/components/entity/entity-viewer/EntityViewer': lazy(
    () => import('@/corvex/components/entity/entity-viewer/EntityViewer.vue'),
  ),
  'corvex/components/document-viewer-generic/AuthorSelector': lazy(
    () => import('@/corvex/components/document-viewer-generic/AuthorSelector.vue'),
  ),
  'corvex/components/document-viewer-generic/DocumentViewerDialog': lazy(
    () => import('@/corvex/components/document-viewer-generic/DocumentViewerDialog.vue'),
  ),
  'corvex/components/document-viewer-generic/DuplicateSummary': lazy(
    () => import('@/corvex/components/document-viewer-generic/DuplicateSummary.vue'),
  ),
  'corvex/components/metasearch/dialog-forms/ExportPdfOptionsDialog': lazy(
    () => import('@/corvex/components/metasearch/dialog-forms/ExportPdfOptionsDialog.vue'),
  ),
  'corvex/components/rubrique/rubrique-chip/DocumentRubriqueChips': lazy(
    () => import('@/corvex/components/rubrique/rubrique-chip/DocumentRubriqueChips.vue'),
  ),

  // The widget kit, and the channels
  UI: lazy(() => import('@/ui/ui')),
  'radio-channel': lazy(() => import('@/message-channels')),
  'corvex/components/newsletter-wizard/views/newsletter-wizard.view': lazy(
    () => import('@/corvex/components/newsletter-wizard/views/newsletter-wizard.view'),
  ),
};

// Runs as a side effect of importing this module, so whoever loads one of these ids by name
// depends on that import having happened first. It has to stay below the table, since a const
// can't be read before its declaration has run. When a module moves, change the path inside its
// import and leave the key alone: callers hold the key as a plain string, so the type checker
// won't notice a renamed one. The test beside this module compares those strings with the keys by
// their endings.
registerModules(catalogue);

/**
 * The value carries no data. It says that registerModules returned without throwing, not that a
 * listed module has been loaded or even exists under its path.
 */
export default true;
