import type { Theme } from '@classic/widget/graphic/theme';

/** The look of the classic graphics: the product's colours and type. */
export const THEMES: Record<string, Theme> = {
  Qiv: {
    global: {
      paletteCustom:
        '0b6e82,b24a1e,5a5fb0,3f7a3a,a33a72,8a6200,3f6f9f,6d5a4c,9b56c2,9e2228,0b58bb,004508,540075,4c3301,0a2f94,850344,05454e,402f50,6331a0,6c0b04',
      baseFont: "'Source Sans 3 Variable', system-ui, sans-serif",
      baseFontSize: 12,
    },
    TagCloud: { baseFontSize: 13, backgroundColor: 'FFFFFF', cssTag: 'min-height:24px;' },
    colorMap: { paletteCustom: 'deecef,b3d5dc,7fb6c2,4f9bac,0b6e82,084a58' },
  },
};
