/** The icons of the levels of completeness, from the first to the last. */
export const LEVEL_ICONS = ['star-empty', 'star-half-alt', 'star'] as const;

/** No icon for an entity that hasn't reached a level. */
export const levelIcon = (level?: number | null): string | undefined => LEVEL_ICONS[(level ?? 0) - 1];
