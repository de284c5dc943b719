/* The app signs in with the tokens of paired accounts. A build in the login mode takes login/js/options.js instead. */
window.mobileOptions = { login: false };
