/** How the columns of a page can share its width, by their number. A disposition is a place in the list, from 1. */
const SHARES: Partial<Record<number, readonly string[]>> = {
  1: ['1'],
  2: ['1 1', '1 2', '2 1'],
  3: ['1 1 1', '2 1 1', '1 2 1', '1 1 2', '1 2 2', '2 1 2', '2 2 1'],
};

/** The disposition itself, or the usual one when there is none of that number. */
export function checkDisposition(areasNumber: number, areasDisposition: number): number {
  return SHARES[areasNumber]?.[areasDisposition - 1] ? areasDisposition : 1;
}

/** The columns as a value for a style sheet's grid. */
export function gridColumns(areasNumber: number, areasDisposition: number): string {
  const shares = SHARES[areasNumber]?.[checkDisposition(areasNumber, areasDisposition) - 1] ?? '1';
  return shares.replaceAll(/\d/g, 'minmax(0, $&fr)');
}

export interface Layout {
  id: number;
  /** Names its picture. */
  name: string;
  areasDisposition: number;
  areasNumber: number;
}

/** What the picker offers. */
export const LAYOUTS: readonly Layout[] = [
  { id: 1, name: 'layout_1_1', areasDisposition: 1, areasNumber: 1 },
  { id: 2, name: 'layout_1_2', areasDisposition: 1, areasNumber: 2 },
  { id: 3, name: 'layout_2_2', areasDisposition: 2, areasNumber: 2 },
  { id: 4, name: 'layout_2_3', areasDisposition: 2, areasNumber: 3 },
  { id: 5, name: 'layout_3_3', areasDisposition: 3, areasNumber: 3 },
  { id: 6, name: 'layout_1_3', areasDisposition: 1, areasNumber: 3 },
];
