/** What the platform decides about a contribution: its section, its status, and what it is about. */
import type { Call } from '../core/call';
import { readId } from '../core/fields';
import { isRecord, type FormValues } from '../core/form';
import { forbidden, invalid } from '../core/refusal';
import { words } from '../core/words';
import type { CapturedDocument } from '../data/captured';

export const CONTRIBUTION_STATUS = 'prop';

/** Editors change any document; others their own, as long as it is only proposed. */
export const mayEdit = (call: Call, { status, user }: CapturedDocument) =>
  status !== 'trash' && (call.may('editor') || (user === call.user.id && status === CONTRIBUTION_STATUS));

const metadataOf = ({ body }: Call): FormValues => (isRecord(body.metadata) ? body.metadata : {});

export const isContribution = (call: Call): boolean => metadataOf(call).fromContribute === true;

/** The topic, or the entity's area, that the contribution was made from. */
function pageOf(call: Call) {
  const { dashboardId, entityId } = metadataOf(call);
  if (!dashboardId && !entityId) return undefined;
  const page = entityId
    ? call
        .table('dashboards')
        .find(({ identifier, parentId }) => identifier === 'area_entity' && parentId === readId(entityId))
    : call.find('dashboards', readId(dashboardId));
  if (!page?.contributeAllow) throw forbidden();
  return page;
}

/** The page's settings come before what the contributor has chosen. */
export function contribute(call: Call) {
  const { body } = call;
  const page = pageOf(call);
  const pageSection = page && !page.contributeUseDefaultRubrique && page.contributeRubrique;
  const rubriques = pageSection ? [pageSection] : body.rubriques;
  if (!Array.isArray(rubriques) || rubriques.length === 0) {
    throw invalid([
      { propertyPath: 'rubriques', message: words('Choose a section.', 'Choisissez une rubrique.') },
    ]);
  }
  const choosesStatus = call.may('editor') && (!page || page.contributeUseDefaultStatus);
  const { title, summary, authorComment, url, hashtags, metadata } = body;
  const document = call.create('capitalized-documents', {
    title,
    summary,
    authorComment,
    url,
    hashtags,
    metadata,
    rubriques,
    body: body.body,
    status: (choosesStatus && body.status) || CONTRIBUTION_STATUS,
  });
  if (page?.parentId) document.entities = [page.parentId];
  return document;
}
