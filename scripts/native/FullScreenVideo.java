package com.quvaro.app;

import android.app.Activity;
import android.content.pm.ActivityInfo;
import android.graphics.Color;
import android.view.View;
import android.view.ViewGroup;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsCompat;
import androidx.core.view.WindowInsetsControllerCompat;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeWebChromeClient;

/** Capacitor ends a video's full screen at once. Here it stays, and can be turned to the side. */
class FullScreenVideo extends BridgeWebChromeClient {
    private final Activity activity;
    private final WindowInsetsControllerCompat bars;
    private View video;

    FullScreenVideo(Bridge bridge) {
        super(bridge);
        activity = bridge.getActivity();
        bars = WindowCompat.getInsetsController(activity.getWindow(), activity.getWindow().getDecorView());
    }

    @Override
    public void onShowCustomView(View view, CustomViewCallback callback) {
        video = view;
        video.setBackgroundColor(Color.BLACK);
        activity.addContentView(
            video,
            new ViewGroup.LayoutParams(ViewGroup.LayoutParams.MATCH_PARENT, ViewGroup.LayoutParams.MATCH_PARENT)
        );
        activity.setRequestedOrientation(ActivityInfo.SCREEN_ORIENTATION_SENSOR);
        bars.setSystemBarsBehavior(WindowInsetsControllerCompat.BEHAVIOR_SHOW_TRANSIENT_BARS_BY_SWIPE);
        bars.hide(WindowInsetsCompat.Type.systemBars());
    }

    @Override
    public void onHideCustomView() {
        ((ViewGroup) video.getParent()).removeView(video);
        activity.setRequestedOrientation(ActivityInfo.SCREEN_ORIENTATION_PORTRAIT);
        bars.show(WindowInsetsCompat.Type.systemBars());
    }
}
