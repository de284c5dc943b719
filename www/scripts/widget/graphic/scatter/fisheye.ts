const DISTORTION = 3;

/** Sarkar and Brown's lens along one axis: it spreads what is near the focus, and keeps both ends in place. */
export function fisheye(place: number, focus: number | undefined, ends: number[]): number {
  if (focus === undefined || place === focus) return place;
  const reach = (place < focus ? Math.min(...ends) : Math.max(...ends)) - focus;
  return focus + (reach * (DISTORTION + 1)) / (DISTORTION + reach / (place - focus));
}
