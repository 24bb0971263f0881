import android.app.Dialog;
import android.content.Intent;
import android.content.pm.ActivityInfo;
import android.os.Bundle;
import android.view.View;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsCompat;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.BridgeWebChromeClient;

/** The client's window. What an operator adds to the app's activity belongs in MainActivity. */
public class ShopActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        // The link that started the app comes back with its task, though it was opened long ago.
        boolean fromRecents = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (savedInstanceState != null || fromRecents) setIntent(new Intent());
        super.onCreate(savedInstanceState);
        stayUpright();
        if (getBridge() != null) getBridge().getWebView().setWebChromeClient(new Films(getBridge())); // some phones have no web view
    }

    /** Sideways a phone has no room for the shop; a tablet has. */
    private void stayUpright() {
        boolean phone = getResources().getConfiguration().smallestScreenWidthDp < 600;
        setRequestedOrientation(phone ? ActivityInfo.SCREEN_ORIENTATION_PORTRAIT : ActivityInfo.SCREEN_ORIENTATION_UNSPECIFIED);
    }

    /** Lets films fill the screen. Capacitor's own client ends that the moment it begins. */
    private class Films extends BridgeWebChromeClient {

        private Dialog screen;

        Films(Bridge bridge) {
            super(bridge);
        }

        @Override
        public void onShowCustomView(View film, CustomViewCallback callback) {
            screen = new Dialog(ShopActivity.this, android.R.style.Theme_Black_NoTitleBar_Fullscreen);
            screen.setContentView(film);
            screen.setOnCancelListener(back -> callback.onCustomViewHidden());
            screen.show();
            WindowCompat.getInsetsController(screen.getWindow(), film).hide(WindowInsetsCompat.Type.systemBars());
            setRequestedOrientation(ActivityInfo.SCREEN_ORIENTATION_USER);
        }

        @Override
        public void onHideCustomView() {
            if (screen != null) screen.dismiss();
            stayUpright();
        }
    }
}
