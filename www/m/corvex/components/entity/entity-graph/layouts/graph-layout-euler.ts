import type { GraphLayout } from './layout';

/** As bodies that repel each other. */
export default {
  layoutOptions: {
    name: 'cose',
    randomize: true,
    nodeDimensionsIncludeLabels: true,
    nodeRepulsion: () => 20_000,
    idealEdgeLength: () => 80,
    // Only the way to the result; the library's types know no such value.
    animate: 'end' as never,
    animationDuration: 1000,
    padding: 10,
  },
} satisfies GraphLayout;
