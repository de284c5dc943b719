import type { GraphLayout } from './layout';

/** As a tree from the entity, each parent in the middle above its children. */
export default {
  layoutOptions: {
    name: 'breadthfirst',
    directed: false,
    roots: '[level = 0]',
    avoidOverlap: true,
    nodeDimensionsIncludeLabels: true,
    animate: true,
    animationDuration: 1000,
  },
} satisfies GraphLayout;
