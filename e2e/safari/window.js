// Program for `gjs` that opens a window with the engine of Safari. SafariBrowser.ts starts and controls it. Debian's own
// test browser for this engine stores nothing on the disk, so a test could not kill it and continue.

import Gtk from 'gi://Gtk?version=3.0';
import WebKit from 'gi://WebKit2?version=4.1';
import System from 'system';

const [profile, width, height] = System.programArgs;
Gtk.init(null);
const context = new WebKit.WebContext({
  website_data_manager: new WebKit.WebsiteDataManager({
    base_data_directory: `${profile}/data`,
    base_cache_directory: `${profile}/cache`,
  }),
});
context.set_automation_allowed(true);
context.connect('automation-started', (_context, session) => {
  session.connect('create-web-view', () => {
    const view = new WebKit.WebView({ web_context: context, is_controlled_by_automation: true });
    view.get_settings().enable_write_console_messages_to_stdout = true;
    const window = new Gtk.Window({ decorated: false });
    window.set_default_size(Number(width), Number(height));
    window.add(view);
    window.show_all();
    return view;
  });
});
Gtk.main();
