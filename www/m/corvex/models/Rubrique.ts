/** A section as the components hold it: a plain record of the section tree, and no model. */
export type { SectionEntry as default } from '@/lib/helpers/helpers-section';
