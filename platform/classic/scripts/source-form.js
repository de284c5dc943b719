/* What the platform's own form of a source calls, and what the client's helpers call of it. */

window.createSpecialLabel = (text, icon) => {
  const picture = Object.assign(document.createElement('img'), { src: icon, alt: '', width: 16, height: 16 });
  const label = document.createElement('span');
  label.append(picture, ` ${text}`);
  return label.innerHTML;
};

/** Shows the fields of the chosen mode. Those of the others aren't sent. */
window.ChangeMode = () => {
  const mode = document.querySelector('#selmode').value;
  for (const block of document.querySelectorAll('#frmBookmark [data-modes]')) {
    block.hidden = block.disabled = !block.dataset.modes.split(' ').includes(mode);
  }
  window.onChangeForm();
};

window.updateSourceMode = (_type, _arg, { mode, label, div }) => {
  div.querySelector('.text').textContent = label;
  div.querySelector('input').value = mode;
  // With no script chosen, this empties the options of a connector.
  window.onScriptSelected();
  window.ChangeMode();
};

window.getNumberFromId = (id) => Number(/-?\d+$/.exec(id)?.[0] ?? 0);

window.getMinFilterRuleId = () =>
  Math.min(
    0,
    ...Array.from(document.querySelectorAll('#bm_filters > div'), ({ id }) => window.getNumberFromId(id)),
  );

window.getMaxUrlIndex = () => {
  const inputs = document.querySelectorAll('#test_url_list [name^="test_url"]');
  return Math.max(-1, ...Array.from(inputs, ({ name }) => Number(/\d+/.exec(name)[0])));
};

for (const name of ['rezirarurez_source_urls', 'rezirarurez_source_restrict_host']) {
  window[`${name}DynList`] = {
    updateConfigItem(form) {
      const values = Array.from(form.querySelectorAll(`#${name} input`), ({ value }) => value.trim());
      form.querySelector(`.hidden_CF${name}`).value = values.filter(Boolean).join(',');
    },
  };
}

/** Shows beside each address what the rules make of it, and whether that is as expected. */
window.tryRules = () => {
  const rules = Array.from(document.querySelectorAll('#bm_filters > div'), (row) =>
    ['pattern', 'topology'].map((part) => row.querySelector(`[name^="filter_${part}"]`).value),
  );
  for (const row of document.querySelectorAll('#test_url_list > div')) {
    const [address, expected] = [row.querySelector('input').value, row.querySelector('select')];
    const rule = rules.find(([pattern]) => pattern && address.includes(pattern));
    const outcome = rule ? rule[1] : 'document';
    const output = row.querySelector('output');
    output.hidden = !address;
    output.className = `classic-status classic-status--${outcome === expected.value ? 'good' : 'bad'}`;
    output.textContent = expected.querySelector(`[value="${outcome}"]`).textContent;
  }
};

/** The open form, if it still is that of this source: another one may have been opened meanwhile. */
const formOfSource = (id) => {
  const dialog = Qiv.getDialogManager().getDialogWithId('dialogFormularBM');
  return dialog && String(dialog.get('idBookMark')) === String(id) ? dialog : undefined;
};

/** Only the state is drawn anew: the form may hold what isn't saved yet. The page behind it follows once it closes. */
window.showSourceState = (id) => {
  const dialog = formOfSource(id);
  if (!dialog) return Qiv.getView().refresh();
  if (!dialog.get('hasNewState')) {
    dialog.set('hasNewState', true);
    dialog.owner.onEnd(() => setTimeout(() => dialog.get('showChange')()));
  }
  const data = { mod: 'sources', section: 'navigate', action: 'state', id };
  const success = () => document.querySelector('#source_state button')?.focus();
  return Qiv.IOTOOLS.jsonUpdate('ajax.php', { method: 'POST', data, on: { success } }, '#source_state');
};

window.leaveDeletedSource = (id) => {
  const dialog = formOfSource(id);
  if (!dialog) return Qiv.getView().refresh();
  dialog.handleClose();
  dialog.get('showChange')();
};
