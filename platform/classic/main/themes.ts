import type { Theme } from '@classic/widget/graphic/theme';

/** The look of the classic graphics: the product's colours and type. */
export const THEMES: Record<string, Theme> = {
  Qiv: {
    global: {
      paletteCustom: '0b6e82,b24a1e,5a5fb0,3f7a3a,a33a72,8a6200,3f6f9f,6d5a4c,7b3fa0,5f7000,c0392b,55666e',
      baseFont: "'Source Sans 3 Variable', system-ui, sans-serif",
      baseFontSize: 12,
    },
    TagCloud: { baseFontSize: 13, backgroundColor: 'FFFFFF', cssTag: 'min-height:24px;' },
    colorMap: { paletteCustom: 'deecef,b3d5dc,7fb6c2,4f9bac,0b6e82,084a58' },
  },
};
