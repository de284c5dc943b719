/*
 * Maps each kind of contribution to its icon and to a `load` that promises its view. The note's
 * view comes with this module, while the other three are fetched through lazy imports.
 */
import { Consts } from '@/consts';
import NoteView from '@/corvex/components/contribute/contribute-note/contribute-note.view';
import type { ContributeType } from '@/corvex/components/contribute/contribution';
import { lazy } from '@/lib/lazy';

/** The kinds of contributions, in the order of their tabs. */
export const KINDS = {
  [Consts.CONTRIBUTE_TYPE_NOTE]: { icon: 'pencil', load: () => Promise.resolve(NoteView) },
  [Consts.CONTRIBUTE_TYPE_FILE]: {
    icon: 'attach',
    load: lazy(() => import('@/corvex/components/contribute/contribute-file/contribute-file.view')),
  },
  [Consts.CONTRIBUTE_TYPE_URL]: {
    icon: 'link',
    load: lazy(() => import('@/corvex/components/contribute/contribute-url/contribute-url.view')),
  },
  entity: {
    icon: 'cube',
    load: lazy(() => import('@/corvex/components/contribute/contribute-entity/contribute-entity.view')),
  },
} satisfies Record<ContributeType, object>;

/**
 * `Object.keys` keeps the order in which string keys were written, so moving an entry of KINDS
 * moves its place here.
 */
export const TYPES = Object.keys(KINDS) as ContributeType[];
