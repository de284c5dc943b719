/*
 * Maps a result to the page that shows it. placeOf picks the page's type and id by the model's
 * class; addressOf makes a link of them, and openResult sends them as a navigation event. Widgets
 * have no page of their own, so both lead to the dashboard that holds them.
 */
import { Consts, type TypeName } from '@/consts';
import Company from '@/corvex/models/company.model';
import Dashboard from '@/corvex/models/dashboard.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import IndexedDocument from '@/corvex/models/documents/indexed-document.model';
import Entity from '@/corvex/models/entity.model';
import Group from '@/corvex/models/group.model';
import Newsletter from '@/corvex/models/newsletter.model';
import Section from '@/corvex/models/section.model';
import Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import type { AnyModel, Id } from '@/lib/mvc';
import { linkTo } from '@/lib/navigation/links';
import { ventChannel } from '@/message-channels';

/**
 * The cfg holds settings that a page needs whenever it is opened from a result; addressOf leaves
 * them out of the link.
 */
interface Place {
  type: TypeName;
  id?: Id | null;
  cfg?: object;
}

/** Where a result is shown. */
function placeOf(model: AnyModel): Place | undefined {
  const { id } = model;
  if (model instanceof Dashboard) return { type: Consts.TYPE_DASHBOARD, id };
  // The id is undefined if the widget has no dashboard.
  if (model instanceof Widget) return { type: Consts.TYPE_DASHBOARD, id: dashboardOf(model)?.id };
  // Sections and groups share one page, which is opened without an id.
  if (model instanceof Section || model instanceof Group) return { type: Consts.TYPE_SECTION };
  if (model instanceof Company) return { type: Consts.TYPE_COMPANY, id };
  if (model instanceof Newsletter) {
    return { type: Consts.TYPE_NEWSLETTER, id, cfg: { withHistory: true, withOwners: true } };
  }
  if (model instanceof CapitalizedDocument) return { type: Consts.TYPE_CAPITALIZED_DOCUMENT, id };
  if (model instanceof IndexedDocument) return { type: Consts.TYPE_INDEXED_DOCUMENT, id };
  return model instanceof Entity ? { type: Consts.TYPE_ENTITY, id } : undefined;
}

/** A widget may hold its dashboard as a record. */
export function dashboardOf(widget: Widget): Dashboard | undefined {
  const dashboard = widget.get('dashboard') as Dashboard | object | null;
  // Accepts a model or a plain record and gives back a Dashboard for either.
  return dashboard ? Dashboard.findOrCreate(dashboard) : undefined;
}

/** The address of a result's page, for links that open it in another tab. */
export function addressOf(model: AnyModel): string {
  const page = model instanceof Widget ? dashboardOf(model) : model;
  // The link of an entity area leads to its entity. openResult makes no such switch, so callers
  // handle entity areas before they call it.
  const entity = page instanceof Dashboard && page.isEntityArea() && page.get('entity');
  const place = placeOf(entity || page || model);
  // A model without a known place gets a link with no target state in it.
  return linkTo(place ? { [place.type]: place.id } : {});
}

/**
 * Navigates within the application; an unknown kind of model is logged and nothing opens.
 */
export function openResult(model: AnyModel, cfg: object, absolute?: boolean): void {
  const place = placeOf(model);
  if (!place) {
    console.error(`Unknown model ${String(model.get('type'))} for search click event`);
    return;
  }
  const { type, id } = place;
  // Settings of the caller override those of the place. A newsletter opened with filters, for
  // example, gets withHistory, withOwners and filters together.
  ventChannel.trigger(Events.STATES_NAVIGATE, {
    route: [type],
    ids: id ? { [type]: id } : null,
    absolute,
    cfg: { ...place.cfg, ...cfg },
  });
}
