/*
 * Publishes the page controller with its input/output tools, events and key codes, after the
 * dialog, interface and menu units.
 */
import './qivDialog';
import './qivInterface';
import './qivMenu';
import { Controller, Qiv } from '@classic/page/controller';
import { ClassicEvents, KeyCodes } from '@classic/shell/events';
import { JSONAnswer } from '@classic/shell/io/answer';
import { IOTOOLS } from '@classic/page/iotools';
import { FRONT_MODE } from '@classic/shell/page-state';
import { publish } from '@classic/shell/publish';
import { BASE64_KEY_STRING, TOOLS } from '@classic/shell/tools';

/**
 * The two spreads come last, so a key in ClassicEvents or KeyCodes would replace an earlier key of
 * the same name, isFocused included.
 */
export default publish({
  Qiv,
  Controller,
  IOTOOLS,
  JSONAnswer,
  TOOLS,
  BASE64_KEY_STRING,
  FRONT_MODE,
  isFocused: true,
  ...ClassicEvents,
  ...KeyCodes,
});
