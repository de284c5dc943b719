/** How drawings that aren't the chart kit's paint their picture for an export, by their elements. */
export const ownPictures = new WeakMap<Element, () => HTMLCanvasElement>();
