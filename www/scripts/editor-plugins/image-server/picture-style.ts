/** How a picture stands in the text, as the dialog's fields have it. */
export type Placing = Record<(typeof PLACING)[number], string>;

export const PLACING = ['align', 'border', 'hspace', 'vspace'] as const;

/** Old names of alignments, which a style doesn't know. */
const IN_STYLES: Record<string, string | undefined> = {
  texttop: 'text-top',
  absmiddle: 'middle',
  absbottom: 'text-bottom',
};
const IN_FIELDS: Record<string, string | undefined> = { 'text-top': 'texttop', 'text-bottom': 'absbottom' };

/** The digits of some lengths, if all are the same. */
const common = (...lengths: string[]) =>
  lengths.every((length) => length === lengths[0]) ? (/\d+/.exec(lengths[0]!)?.[0] ?? '') : '';

function fromStyle(style: CSSStyleDeclaration): Placing {
  return {
    align: style.cssFloat || (IN_FIELDS[style.verticalAlign] ?? style.verticalAlign),
    hspace: common(style.marginLeft, style.marginRight),
    vspace: common(style.marginTop, style.marginBottom),
    border: common(
      style.borderTopWidth,
      style.borderRightWidth,
      style.borderBottomWidth,
      style.borderLeftWidth,
    ),
  };
}

export function getAttrib(picture: HTMLImageElement, name: keyof Placing, inStyles: boolean): string {
  return (inStyles && fromStyle(picture.style)[name]) || (picture.getAttribute(name) ?? '');
}

/** A picture's style with another placing; the rest of it stays. */
export function updateStyle(styleVal: string, { align, border, hspace, vspace }: Placing): string {
  const { style } = document.createElement('img');
  style.cssText = styleVal;
  const floats = align === 'left' || align === 'right';
  const pixels = (value: string) => (value ? `${value}px` : '');
  style.cssFloat = floats ? align : '';
  style.verticalAlign = floats ? '' : (IN_STYLES[align] ?? align);
  style.border = !border || border === '0' ? border : `${border}px solid black`;
  style.marginLeft = style.marginRight = pixels(hspace);
  style.marginTop = style.marginBottom = pixels(vspace);
  return style.cssText;
}
