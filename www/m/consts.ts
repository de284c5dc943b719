/** Names that the whole system shares. */
export const Consts = {
  APP_KORVANE: 'korvane',
} as const;

export default Consts;
