/*
 * Talks to the server about newsletter templates and translates its records into the client's
 * `NewsletterModel`. Fetched models and the answers to saves pass through one parser, which turns
 * references into plain ids and empty lists into empty records. The store holds no state, so
 * callers keep the results themselves.
 */
import { defineStore } from 'pinia';
import { parseId, restUrl, type Id } from '@/lib/mvc';
import { ask, askForList, change, type ChangeOptions } from '@/lib/server';
import {
  copyLayout,
  type Layout,
  type NewsletterModel,
  type StyleValues,
  type TemplateBody,
} from '@/corvex/helpers/newsletter-model';

/** The server writes an empty record as an empty list. */
export interface ServerTemplate extends Pick<
  NewsletterModel,
  'name' | 'isOwner' | 'ownerId' | 'usageCount' | 'version' | 'permissions' | 'sourceCode'
> {
  '@id': Id;
  font?: { '@id'?: Id } | null;
  skin?: { '@id'?: Id } | null;
  layout?: Layout | [];
  created_from?: string;
  inlineChanges?: StyleValues | [];
}

/** For each section of the editor, the fields that a template heeds. */
export type AvailableTools = Record<string, { types?: string[] } | null>;

const PATH = '/newsletter-templates';
const pathOf = (id: Id) => `${PATH}/${encodeURIComponent(id)}`;
/**
 * A missing reference becomes 0, the value that a blank model also has for its font and skin.
 */
const idOf = (item: ServerTemplate['skin']) => (item?.['@id'] ? parseId(item['@id']) : 0);

/**
 * The source isn't copied even when the answer holds it; `fetchNewsletterModel` adds it
 * afterwards. An absent or empty layout leaves the key out, while absent styles become an empty
 * object, so that readers can index `inlineChanges` without a check.
 */
function apiParseNewsletterModel(raw: ServerTemplate): NewsletterModel {
  const { name, isOwner, ownerId, usageCount, layout, version, inlineChanges, permissions } = raw;
  return {
    id: parseId(raw['@id']),
    name,
    isOwner,
    ownerId,
    usageCount,
    font: idOf(raw.font),
    skin: idOf(raw.skin),
    ...(layout && !Array.isArray(layout) && { layout: copyLayout(layout) }),
    createdFrom: raw.created_from,
    version,
    inlineChanges: inlineChanges && !Array.isArray(inlineChanges) ? inlineChanges : {},
    permissions,
  };
}

/**
 * The answer to a save is parsed like a fetched record, so callers get the template as the server
 * returned it, but without its source.
 */
const save = async (method: ChangeOptions['method'], path: string, json: object) =>
  apiParseNewsletterModel(await change(restUrl(path), { method, json }));

export const useNewsletterTemplatesRequests = defineStore('newsletter-templates-requests', () => ({
  apiParseNewsletterModel,
  fetchNewsletterModels: async () =>
    (await askForList<ServerTemplate>(restUrl(PATH))).map(apiParseNewsletterModel),
  async fetchSourceCode(id: Id): Promise<string> {
    const { sourceCode } = await ask<ServerTemplate>(restUrl(pathOf(id), { with_source_code: true }));
    // An empty source passes here; only a missing field is an error.
    if (sourceCode === undefined) throw new Error('The template came without its source');
    return sourceCode;
  },
  async fetchNewsletterModel(id: Id): Promise<NewsletterModel> {
    const raw = await ask<ServerTemplate>(restUrl(pathOf(id), { with_source_code: true }));
    return { ...apiParseNewsletterModel(raw), sourceCode: raw.sourceCode };
  },
  createNewsletterModel: (body: TemplateBody) => save('POST', PATH, body),
  // The body must hold an id, since the path is built from it; the assertion doesn't check that.
  updateNewsletterModel: (body: TemplateBody) => save('PATCH', pathOf(body.id!), body),
  duplicateModel: ({ id, name }: { id: Id; name: string }) =>
    save('POST', `${pathOf(id)}/duplicate`, { name }),
  deleteNewsletterModel: (id: Id) => change(restUrl(pathOf(id)), { method: 'DELETE' }),
  // Answers with the ids from the server's reply rather than those passed in.
  deleteNewsletterModels: async (ids: Id[]) =>
    (await change<{ ids: Id[] }>(restUrl(`${PATH}/delete`), { json: { ids } })).ids,
  fetchPreview: (json: TemplateBody) =>
    ask<{ preview?: string; availableTools?: AvailableTools }>(restUrl(`${PATH}/preview`), {
      method: 'POST',
      json,
    }),
  sendTestMail: (json: TemplateBody) =>
    ask(restUrl(`${PATH}/testmail`), { method: 'POST', json, isUnread: true }),
}));
