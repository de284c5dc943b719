/*
 * Publishes SectionStats after the table unit StatsMyspace.
 */
import './qivStatsMyspace';
import { SectionStats } from '@classic/mod/stats/activity-section';
import { publish } from '@classic/shell/publish';

export default publish({ SectionStats });
