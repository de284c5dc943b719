import { settings } from '@classic/shell/settings';

export type ThemeValue = string | number | boolean;

/** Attributes by section: "global", the type of a graphic, or a group such as "colorMap". */
export type Theme = Record<string, Record<string, ThemeValue | undefined> | undefined>;

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** The looks of graphics, by key. */
    THEMES?: Record<string, Theme | undefined>;
    currentTheme?: string;
  }
}

/** An attribute of a theme's section, else of its "global" one. */
export function themeValue(key: string, attribute: string, section?: string): ThemeValue | undefined {
  const theme = settings.THEMES?.[key];
  return (section ? theme?.[section]?.[attribute] : undefined) ?? theme?.global?.[attribute];
}
