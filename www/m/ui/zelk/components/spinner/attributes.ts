export {
  ZELKSpinner as 'zelk-spinner',
  ZELKSpinnerBall as 'zelk-spinner-ball',
  ZELKSpinnerBars as 'zelk-spinner-bars',
  ZELKSpinnerInfinite as 'zelk-spinner-infinite',
  ZELKSpinnerRings as 'zelk-spinner-rings',
  ZELKSpinnerTail as 'zelk-spinner-tail',
} from './ZELKSpinner';
