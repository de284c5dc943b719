/*
 * Publishes the AbstractGraphic class, which the chart, map and graph units load first.
 */
import { publish } from '@classic/shell/publish';
import { AbstractGraphic } from '@classic/widget/graphic/abstract-graphic';

export default publish({ AbstractGraphic });
