/*
 * Turns the data of nodes and edges into a cytoscape stylesheet. Small functions each derive one
 * property from fields such as `level`, `entityType`, `avatar` and `arrows`, and get their colours
 * through `getGraphColor`. `globalStyles` hands those functions to the library, which calls them
 * for each element it styles, while colours that suit all elements are looked up once, when the
 * rules are built. The functions name `style` and not `this`, since the library calls them
 * detached from the object. The same colour functions also serve code that recolours single edges
 * later.
 */
import type { Css, EdgeSingular, NodeSingular, StylesheetJson } from 'cytoscape';
import { getCropPathFromImage, getDefaultEntityTypeAvatarUrl } from '@/lib/helpers-urls';

/**
 * Keys are entity types and parts of the drawing side by side, so both share one lookup. A type
 * without an entry, like a misspelt key, comes out as the grey '#808080'.
 */
const COLORS: Record<string, string> = {
  Concept: '#ff6f5e',
  Event: '#8bdfac',
  Organization: '#ffcf67',
  Person: '#54afdb',
  Place: '#344b5d',
  Product: '#0095a6',
  selection: '#AAD8FF',
  selectionBorder: '#8BB0D0',
  overlay: '#CCCCCC',
  nodeBorderDefault: '#808080',
  nodeLabelDefault: 'black',
  edgeArrow: '#808080',
  edgeLineBoth: '#707070',
  edgeText: '#707070',
  edgeLineSingle: '#C0C0C0',
};

/**
 * Level 0 is the entity that the graph is about. It gets size 60, a border of 2 and the primary
 * colour, where other nodes get 30, 1 and the defaults.
 */
const isCenter = (node: NodeSingular) => node.data('level') === 0;

/** What the elements of a relation graph look like. */
const style = {
  /** "primary" follows the skin of the page. */
  getGraphColor(key: string): string {
    if (key !== 'primary') return COLORS[key] ?? '#808080';
    // Read from the page at each call, so a changed skin shows in the next lookup. Without such an
    // element a fixed blue stands in.
    const accent = document.querySelector('.mat-accent');
    return accent ? getComputedStyle(accent).color : '#0288D1';
  },

  // An empty result for the entity's own picture falls through to the picture of its type.
  getAvatarUrl: (node: NodeSingular) =>
    getCropPathFromImage(node.data('avatar') as string | null) ||
    getDefaultEntityTypeAvatarUrl(node.data('entityType') as string),
  getEntityNodeSize: (node: NodeSingular) => (isCenter(node) ? 60 : 30),
  getEntityNodeShape: (node: NodeSingular) =>
    node.data('entityType') === 'Person' ? 'ellipse' : 'rectangle',
  getEntityNodeBorderColor: (node: NodeSingular) =>
    style.getGraphColor(isCenter(node) ? 'primary' : 'nodeBorderDefault'),
  getEntityNodeBorderWidth: (node: NodeSingular) => (isCenter(node) ? 2 : 1),
  getEntityNodeLabelColor: (node: NodeSingular) =>
    style.getGraphColor(isCenter(node) ? 'primary' : 'nodeLabelDefault'),
  // A picture of its own, or a missing type, gives white. Otherwise the colour of the type lies
  // behind its default picture: a Person without an avatar gets '#54afdb'.
  getEntityNodeBgColor(node: NodeSingular): string {
    const type = node.data('entityType') as string | undefined;
    return node.data('avatar') || !type ? '#FFF' : style.getGraphColor(type);
  },
  getEntityEdgeLineColor: (edge: EdgeSingular) =>
    style.getGraphColor(edge.data('arrows') === 'both' ? 'edgeLineBoth' : 'edgeLineSingle'),
  // The two arrow functions exclude one value each: 'to' leaves a head at the target, 'from' one
  // at the source, and 'both' fails neither test, so it has two.
  getEntityEdgeTargetArrow: (edge: EdgeSingular) =>
    edge.data('arrows') === 'from' ? 'none' : 'triangle-backcurve',
  getEntityEdgeSourceArrow: (edge: EdgeSingular) =>
    edge.data('arrows') === 'to' ? 'none' : 'triangle-backcurve',

  /** The rules for every layout; those that follow them win. */
  globalStyles(styleSheet: StylesheetJson): void {
    const { getGraphColor: color } = style;
    // The order matters, as a later rule overrides an earlier one: a selected edge has an overlay
    // padding of 5, not the 3 of the edge rule. Labels of edges have a selector of their own, so
    // that `data(label)` isn't asked of an edge without that field.
    styleSheet.push(
      {
        selector: 'core',
        style: {
          'selection-box-color': color('selection'),
          'selection-box-border-color': color('selectionBorder'),
          'selection-box-opacity': 0.5,
          // The library's types want all of the core's properties, the library doesn't.
        } as Css.Core,
      },
      {
        selector: 'node',
        style: {
          width: style.getEntityNodeSize,
          height: style.getEntityNodeSize,
          shape: style.getEntityNodeShape,
          'background-image': style.getAvatarUrl,
          'background-fit': 'cover',
          'background-image-opacity': 1,
          'background-color': style.getEntityNodeBgColor,
          'border-color': style.getEntityNodeBorderColor,
          'border-width': style.getEntityNodeBorderWidth,
          label: 'data(label)',
          color: style.getEntityNodeLabelColor,
          'font-family': 'Roboto, "Source Sans 3 Variable", sans-serif',
          'font-size': 9,
          'min-zoomed-font-size': 8,
          'text-valign': 'bottom',
          'text-halign': 'center',
          'text-margin-y': 2,
          'text-wrap': 'wrap',
          'text-max-width': '100px',
          'text-background-color': '#FFF',
          'text-background-opacity': 1,
          'z-index': 1,
        },
      },
      {
        selector: 'edge',
        style: {
          'curve-style': 'bezier',
          // An arrowhead below a node would lie under its label.
          'source-endpoint': 'outside-to-node-or-label',
          'target-endpoint': 'outside-to-node-or-label',
          width: 1.5,
          'line-color': style.getEntityEdgeLineColor,
          'overlay-padding': 3,
          'target-arrow-shape': style.getEntityEdgeTargetArrow,
          'source-arrow-shape': style.getEntityEdgeSourceArrow,
          'target-arrow-color': color('edgeArrow'),
          'source-arrow-color': color('edgeArrow'),
          color: color('edgeText'),
          'text-wrap': 'wrap',
          'text-max-width': '100px',
          'text-background-color': '#FFF',
          'text-background-opacity': 0.75,
        },
      },
      {
        selector: 'edge[label]',
        style: {
          label: 'data(label)',
          'font-family': 'Roboto, "Source Sans 3 Variable", sans-serif',
          'font-size': 9,
          'min-zoomed-font-size': 7,
        },
      },
      {
        selector: ':selected',
        style: {
          'overlay-color': color('overlay'),
          'overlay-padding': 5,
          'overlay-opacity': 0.5,
        },
      },
    );
  },
};

export default style;
