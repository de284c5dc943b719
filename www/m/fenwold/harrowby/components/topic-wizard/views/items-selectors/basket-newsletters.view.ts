/*
 * Ties the basket of picked items to newsletters, in type alone.
 */
import type Newsletter from '@/corvex/models/newsletter.model';
import SelectorBasketView from './basket.view';

export default class NewsletterSelectedView extends SelectorBasketView<Newsletter> {}
