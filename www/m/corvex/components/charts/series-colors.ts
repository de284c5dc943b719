/**
 * What follows the eight series colours of the tokens, for charts with more series or slices. Each can be told from all
 * others, half transparent too, and white reads on it.
 */
export const FURTHER_COLORS =
  `#9b56c2 #9e2228 #0b58bb #004508 #540075 #4c3301 #0a2f94 #850344 #05454e #402f50 #6331a0 #6c0b04`.split(
    ' ',
  );
