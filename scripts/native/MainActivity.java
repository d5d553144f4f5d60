package com.quvaro.app;

import android.app.NotificationChannel;
import android.app.NotificationManager;
import android.content.Intent;
import android.os.Bundle;
import android.webkit.WebSettings;
import android.webkit.WebView;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {
    @Override
    protected void onCreate(Bundle savedInstanceState) {
        // The start screen's look ends here.
        setTheme(R.style.AppTheme_NoActionBar);
        // Before Android 15 the app lies between the system's bars unless it asks for their room.
        EdgeToEdge.enable(this);
        // Back after the system had ended it, or from the list of recent apps, it still has what it was once opened by. It would follow
        // that link or notification again.
        boolean isFromHistory = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (savedInstanceState != null || isFromHistory) setIntent(new Intent(Intent.ACTION_MAIN));
        super.onCreate(savedInstanceState);

        // In the phone's settings the plugin calls its notifications "Default".
        getSystemService(NotificationManager.class).createNotificationChannel(
            new NotificationChannel("default", "消息通知", NotificationManager.IMPORTANCE_DEFAULT)
        );
        // There is none on a phone without a web view.
        if (getBridge() == null) return;
        WebView webView = getBridge().getWebView();
        // Servers name some pictures and videos by addresses without encryption. As in a browser, they show; scripts don't run.
        webView.getSettings().setMixedContentMode(WebSettings.MIXED_CONTENT_COMPATIBILITY_MODE);
        webView.setWebChromeClient(new FullScreenVideo(getBridge()));
    }
}
