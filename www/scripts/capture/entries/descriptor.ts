/*
 * Puts the page functions on window, where handlers in markup find them.
 */
import * as functions from '../descriptor/page-functions';

Object.assign(window, functions);
