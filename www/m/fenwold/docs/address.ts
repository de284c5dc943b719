import type { TocItem } from './assets/pages';

/** The address of an entry; one without a path of its own shares that of its parent. */
export const addressOf = (base: string, { path }: TocItem) => (path === undefined ? base : `${base}/${path}`);
