// The name by which the platform's older pages ask for the charts.
export { default } from './qivChart';
