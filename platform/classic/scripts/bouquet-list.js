// What the list and the forms of a bouquet picker call.

window.bouquetsListSearch = (prefix, withSources, withBouquets, query) => {
  const data = {
    mod: 'bouquets',
    action: 'getInputSearch',
    list_only: 1,
    prefix,
    query,
    with_bk: Number(withSources),
    with_bq: Number(withBouquets),
    bouquet_ids: Qiv.bouquets_inputs[prefix].getBouquetInputHidden(),
  };
  // With the prefix `x`, the answer lands in `#bouquet_bk_list_action_x` when sources are listed
  // too, and in `#bouquet_list_action_x` otherwise.
  const list = `#bouquet_${withSources ? 'bk_' : ''}list_action_${prefix}`;
  Qiv.IOTOOLS.jsonUpdate('ajax.php', { method: 'POST', data }, list);
};

window.bouquetsCreate = (button, action) => {
  const inputs = [...button.closest('[data-creation]').querySelectorAll('[data-field]')];
  // The button names no picker, so its own is the one whose node contains it; entries without a
  // node are skipped.
  const picker = Object.values(Qiv.bouquets_inputs).find(({ node }) => node?.contains(button));
  const data = Object.fromEntries(inputs.map(({ dataset, value }) => [dataset.field, value]));
  const success = (answer) => {
    const { id, name, message } = answer.YUIParam;
    // Emptied on success only, so a failed request leaves the typed values in place.
    for (const input of inputs) input.value = '';
    picker.onNewSmartBouquet(id, button, message, name);
  };
  Qiv.IOTOOLS.jsonRequest(`ajax.php?${action}`, { method: 'POST', data, on: { success } });
};
