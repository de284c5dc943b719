/**
 * Gives the widgets of several cards their rows, counted from 0: those of one kind stand side by side, and what most
 * cards have comes first.
 */
export function alignKinds(cards: readonly (readonly string[])[]): { rows: number[][]; count: number } {
  // A card may hold a kind several times.
  const keys = cards.map((kinds) =>
    kinds.map((kind, index) => `${kind} ${kinds.slice(0, index).filter((other) => other === kind).length}`),
  );
  const spread = (key: string) => keys.filter((card) => card.includes(key)).length;
  const order = [...new Set(keys.flat())].toSorted((one, other) => spread(other) - spread(one));
  return { rows: keys.map((card) => card.map((key) => order.indexOf(key))), count: order.length };
}
