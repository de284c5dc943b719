import EntityRelationshipsGraphView from './graph.view';

/** The surroundings of an entity from top to bottom, as a company is organised. */
export default class EntityOrganizationChartView extends EntityRelationshipsGraphView {
  getLayout(): string {
    return 'dagre';
  }
}
