import { getQivConfigValue } from '@/lib/helpers/helpers-config';

/* The looks that a dashboard can give its charts. Their colours come from the page's own tokens. */

interface GraphsConfig {
  /** The looks on offer. */
  templatesList?: string[];
  defaultTemplate?: string;
  /** The platform's own look: it has colours of its own, and is drawn otherwise like `templateQivOverride`. */
  templateQivName?: string;
  templateQivOverride?: string;
  templateQivColors?: string[];
}

const BACKGROUNDS: Partial<Record<string, string>> = {
  black: '#3d3d3d',
  highcontrast: '#2c232b',
  materialblack: '#1c1c1c',
  metroblack: '#0e0e0e',
  moonlight: '#212a33',
  silver: '#eaeaec',
};

let skinName = '';

const config = () => getQivConfigValue('graphs') ?? {};

/** The looks on offer. */
export const getTemplateNames = (): readonly string[] => config().templatesList ?? [];

/** The look itself if it is on offer, else the usual one. */
export function getCheckedTemplateName(name: string): string {
  const { templatesList = [], defaultTemplate = name } = config();
  return templatesList.includes(name) ? name : defaultTemplate;
}

/** Chooses the look of what is drawn next, and answers its name. */
export function changeChartKitTheme(name?: string | null): string {
  skinName = getCheckedTemplateName(name || 'material');
  return skinName;
}

export function getSkinRealName(name = skinName): string {
  const { templateQivName, templateQivOverride } = config();
  return name === templateQivName ? (templateQivOverride ?? name) : name;
}

/** Whether the configuration says which colours the series have. */
export function isColorOverriden(name = skinName): boolean {
  return name === config().templateQivName;
}

export function getConfiguredColors(): string[] {
  return config().templateQivColors ?? [];
}

/** The ground that a look stands on; most stand on that of the page. */
export function getSkinBackground(name: string): string | undefined {
  return BACKGROUNDS[name];
}

export function isSkinDark(name: string): boolean {
  return name !== 'silver' && name in BACKGROUNDS;
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    graphs: GraphsConfig;
  }
}
