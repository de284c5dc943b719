/*
 * Flattens a catalogue filter and a search into string fields, then posts them to the REST export
 * address through a hidden form that stands in the document only while downloadBy works on it.
 */
import { downloadBy } from '@classic/dialogs/tell-failure';
import { createNode } from '@classic/shell/markup/fragments';
import type { SourceExport, SourceFilter } from '@/corvex/helpers/source-catalogue';
import { html } from '@/lib/html';
import { serverIdOf } from './filter';

/**
 * A filter whose server is 'none' gives serverId '0'. A collection of [3, 7] becomes '3,7', and an
 * empty one the word 'null'.
 */
export function exportFields(filter: SourceFilter, request: SourceExport): Record<string, string> {
  const { search = '', active = true, inactive = true, collection = [] } = request;
  return {
    type: String(filter.type),
    subtype: filter.subtype,
    value: String(filter.value),
    serverId: String(serverIdOf(filter) ?? 0),
    testing: 'true',
    search,
    active: active ? '1' : '0',
    inactive: inactive ? '1' : '0',
    collection: collection.join(',') || 'null',
  };
}

/** Of the selected sources, or of all that the list finds. */
export function exportSources(filter: SourceFilter, request: SourceExport): void {
  const fields = Object.entries(exportFields(filter, request));
  const form = createNode<HTMLFormElement>(
    html`<form method="post" action="${config.restBaseUrl}/sources/export" hidden>
      ${fields.map(([name, value]) => html`<input type="hidden" name="${name}" value="${value}" />`)}
    </form>`,
  );
  // Browsers submit a form only while it is connected to the document, so it is added before the
  // download and removed after.
  document.body.append(form);
  downloadBy(form);
  form.remove();
}
