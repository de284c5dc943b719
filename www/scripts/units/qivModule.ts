/*
 * Publishes Module and the builders for fieldsets and menus, after the controller.
 */
import './qivController';
import { Fieldset } from '@classic/shell/builders/fieldset';
import { FieldsetSelector } from '@classic/shell/builders/fieldset-selector';
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { MenuAction } from '@classic/shell/builders/menu-action';
import { createModule, loadModules } from '@classic/page/modules/load-modules';
import { Module } from '@classic/page/modules/module';
import { publish } from '@classic/shell/publish';

/**
 * Object.assign changes Module itself and returns it, so createModule and loadModules become
 * statics that other importers of the class see too.
 */
export default publish({
  Module: Object.assign(Module, { createModule, loadModules }),
  HeaderMenu,
  Fieldset,
  FieldsetSelector,
  MenuAction,
});
