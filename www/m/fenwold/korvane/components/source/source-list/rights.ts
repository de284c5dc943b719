/*
 * Decides what the user may do with a source, from the rights to sources in general and from the
 * source's own server type, mode and readOnly mark.
 */
import { Consts } from '@/consts';
import { isMediaServer } from '@/corvex/helpers/source-catalogue';
import type Source from '@/corvex/models/source.model';
import { checkUserRight } from '@/lib/helpers/helpers-rights';

const mayView = () => checkUserRight('sources', Consts.RIGHT_VIEW);
export const mayEdit = () => checkUserRight('sources', Consts.RIGHT_EDIT);
export const mayDelete = () => checkUserRight('sources', Consts.RIGHT_DELETE);

export const isMedia = (source: Source) => isMediaServer(source.get('serverType'));

/**
 * Viewing and changing are separate: a read-only source can be opened, and one from a media server
 * can be changed but not opened.
 */
export const canOpen = (source: Source) => mayView() && !isMedia(source);
export const canChange = (source: Source) => mayEdit() && !source.get('readOnly');
/** A script is asked when somebody searches: there is no reading to switch off. */
export const canSwitch = (source: Source) => canChange(source) && source.get('mode').key !== 'script';
