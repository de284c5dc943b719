/*
 * Ties the basket of picked items to companies, in type alone.
 */
import type Company from '@/corvex/models/company.model';
import SelectorBasketView from './basket.view';

export default class CompanyBasketView extends SelectorBasketView<Company> {}
