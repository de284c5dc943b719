import type { GraphLayout } from './layout';

/** Over all the room that there is, with room between the nodes. */
export default {
  layoutOptions: {
    name: 'cose',
    randomize: false,
    nodeDimensionsIncludeLabels: true,
    nodeOverlap: 50,
    componentSpacing: 50,
    nodeRepulsion: () => 60_000,
    animate: 'end',
    animationDuration: 500,
    fit: true,
    padding: 0,
  },
} satisfies GraphLayout;
