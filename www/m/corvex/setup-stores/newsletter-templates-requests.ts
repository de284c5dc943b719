/*
 * Sends the requests for newsletter templates and turns the server's answers into the editor's
 * models. Reads, previews and test mails go straight to the server, while creating, updating,
 * duplicating and deleting pass through `change`, which reports the change once the server has
 * answered. Templates that come back are converted by apiParseNewsletterModel, but the source code
 * is handed out as plain text. The store holds no state of its own, so callers keep what they get.
 */
import { defineStore } from 'pinia';
import type { HttpMethod } from '@/corvex/stores/server-call';
import { noteChange, parseId, type Id } from '@/lib/mvc';
import { askForList, askServer } from './ask-server';
import {
  copyLayout,
  type Layout,
  type NewsletterModel,
  type StyleValues,
  type TemplateBody,
} from './newsletter-model';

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
const idOf = (item: ServerTemplate['skin']) => (item?.['@id'] ? parseId(item['@id']) : 0);

/**
 * The two empty lists are treated differently: for `layout` the key is left out altogether, for
 * `inlineChanges` it becomes an empty record. `sourceCode` isn't carried over.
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

/** The data stores hold templates too, and must ask again. */
async function change<T>(method: HttpMethod, path: string, body?: object): Promise<T> {
  // A rejected request leaves here at once, so noteChange runs only for changes that the server
  // has answered.
  const answer = await askServer<T>(method, path, body);
  noteChange();
  return answer;
}

const save = async (method: HttpMethod, path: string, body: object) =>
  apiParseNewsletterModel(await change(method, path, body));

export const useNewsletterTemplatesRequests = defineStore('newsletter-templates-requests', () => ({
  apiParseNewsletterModel,
  fetchNewsletterModels: async () => (await askForList<ServerTemplate>(PATH)).map(apiParseNewsletterModel),
  async fetchSourceCode(id: Id): Promise<string> {
    const { sourceCode } = await askServer<ServerTemplate>('GET', `${pathOf(id)}?with_source_code=true`);
    if (sourceCode === undefined) throw new Error('The template came without its source');
    return sourceCode;
  },
  createNewsletterModel: (body: TemplateBody) => save('POST', PATH, body),
  // The body must have its id, which goes into the path; the `!` checks nothing at run time.
  updateNewsletterModel: (body: TemplateBody) => save('PATCH', pathOf(body.id!), body),
  duplicateModel: ({ id, name }: { id: Id; name: string }) =>
    save('POST', `${pathOf(id)}/duplicate`, { name }),
  deleteNewsletterModel: (id: Id) => change<void>('DELETE', pathOf(id)),
  // Hands back the ids that the server names in its answer, which needn't be the ids asked for.
  deleteNewsletterModels: async (ids: Id[]) =>
    (await change<{ ids: Id[] }>('POST', `${PATH}/delete`, { ids })).ids,
  // Though a POST, it bypasses `change`, so noteChange isn't called for a preview.
  fetchPreview: (body: TemplateBody) =>
    askServer<{ preview?: string; availableTools?: AvailableTools }>('POST', `${PATH}/preview`, body),
  sendTestMail: (body: TemplateBody) => askServer<void>('POST', `${PATH}/testmail`, body),
}));
